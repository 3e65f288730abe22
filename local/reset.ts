import { resetDataFolder } from "./dataFolder";
import { runCommand } from "./runCommand";

runCommand(() => {
  resetDataFolder();
  console.log("Your local data is gone. The next `npm start` begins with fresh sample data.");
});
