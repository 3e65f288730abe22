import type { Transaction } from "@electric-sql/pglite";

import type { Backend } from "../backend";
import type { Caller } from "../callers";
import type { Procedure } from "./catalog";
import {
  answerRows,
  checkCount,
  firstRow,
  isObject,
  type JsonRows,
  jsonText,
  parseBody,
  prefers,
  unreadableBody,
} from "./messages";
import { dataRefusal } from "./refusal";
import { MOST_ROWS, quoteName } from "./select";

interface Result extends JsonRows {
  /** With those that are cut off. */
  total: number;
}

/** `/rest/v1/rpc/<procedure>` */
export async function callProcedure(
  backend: Backend,
  caller: Caller,
  request: Request,
  name: string,
): Promise<Response> {
  if (request.method !== "POST" || new URL(request.url).search) {
    throw dataRefusal(400, "PGRST100", "Procedures are called by POST, without filters");
  }
  const text = (await request.text()) || "{}";
  const body = parseBody(text);
  if (!isObject(body)) throw unreadableBody();
  const { procedures } = await backend.catalog();
  const procedure = findProcedure(procedures, name, Object.keys(body));
  const { isReadOnly, returnsNothing, returnsSet } = procedure;

  return backend.as(
    caller,
    async (transaction) => {
      const result = await run(transaction, procedure, Object.keys(body), text);
      if (returnsNothing) return new Response(null, { status: 204 });
      if (!returnsSet) return jsonText(result.body);
      checkCount(request, result.rows);
      const total = prefers(request, "count=exact") ? result.total : null;
      return answerRows(request, result, { total });
    },
    { isReadOnly },
  );
}

function findProcedure(procedures: Procedure[], name: string, sent: string[]): Procedure {
  const [procedure, other] = procedures.filter(
    (one) =>
      one.name === name &&
      sent.every((argument) => one.argumentTypes.has(argument)) &&
      one.requiredArguments.every((argument) => sent.includes(argument)),
  );
  const signature = `public.${name}(${sent.join(", ")})`;
  if (other) {
    const message = `Could not choose the best candidate function for ${signature}`;
    throw dataRefusal(300, "PGRST203", message);
  }
  if (procedure) return procedure;
  throw dataRefusal(
    404,
    "PGRST202",
    `Could not find the function ${signature} in the schema cache`,
    `Searched for the function ${signature}, but no matches were found in the schema cache.`,
  );
}

async function run(
  transaction: Transaction,
  procedure: Procedure,
  sent: string[],
  body: string,
): Promise<Result> {
  const types = sent.map((name) => `${quoteName(name)} ${procedure.argumentTypes.get(name)}`);
  const passed = sent.map((name) => `${quoteName(name)} => sent.${quoteName(name)}`);
  const source = sent.length > 0 ? `json_to_record($1::text::json) as sent(${types.join()}), ` : "";
  const call = `${source} lateral public.${quoteName(procedure.name)}(${passed.join()}) result`;
  const hasColumns = procedure.returnColumns.size > 0;
  const row = hasColumns ? "(select part from (select result.*) part)" : "result";
  const text = procedure.returnsSet
    ? `select coalesce(json_agg(item), '[]')::text as body, count(*)::int as rows,
         coalesce(max(total), 0)::int as total
       from (select ${row} as item, count(*) over () as total from ${call} limit ${MOST_ROWS}) page`
    : `select coalesce(to_json(result), 'null')::text as body, 1 as rows, 1 as total from ${call}`;
  return firstRow(await transaction.query<Result>(text, sent.length > 0 ? [body] : []));
}
