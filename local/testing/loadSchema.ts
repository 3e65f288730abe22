import { listSqlFiles } from "../database";
import { prepareImage } from "../image";

void prepareImage("empty", listSqlFiles(false));
