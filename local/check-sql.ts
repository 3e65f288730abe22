// Loads the whole backend into an empty database: `npx tsx local/check-sql.ts`
import { listSqlFiles, loadSqlFiles, openDatabase } from "./database";

async function main(): Promise<void> {
  const database = await openDatabase();
  try {
    await loadSqlFiles(database, listSqlFiles(true));
    console.log("ok");
  } catch (error) {
    console.log(error instanceof Error ? error.message : error);
    process.exitCode = 1;
  } finally {
    await database.close();
  }
}

void main();
