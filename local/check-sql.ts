// Loads the whole backend into an empty database: `npx tsx local/check-sql.ts`
import { listSqlFiles, loadSqlFiles, openDatabase } from "./database";
import { runCommand } from "./runCommand";

runCommand(async () => {
  const database = await openDatabase();
  await loadSqlFiles(database, listSqlFiles(true));
  await database.close();
  console.log("ok");
});
