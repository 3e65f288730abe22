import { sql } from "../local/testing/backend";
import type { Reader } from "../local/testing/people";

/** Puts two readers into as many groups, with 20 messages of the second one in each. */
export async function addGroupChats(reader: Reader, writer: Reader, count: number): Promise<void> {
  await sql(
    `with chats as (
       insert into public.conversations (kind, name, last_message_at)
       select 'group', 'Group ' || number, now() from generate_series(1, $3::int) as number
       returning id
     ), members as (
       insert into public.conversation_members (conversation_id, user_id)
       select id, member from chats, unnest(array[$1, $2]::uuid[]) as member
     )
     insert into public.messages (conversation_id, sender_id, body)
     select id, $2::uuid, 'A line about a chapter.' from chats, generate_series(1, 20)`,
    [reader.id, writer.id, count],
  );
}
