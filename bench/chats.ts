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
  // A hosted database does so by itself.
  await sql("analyze public.conversations, public.conversation_members, public.messages");
}

/** Gives the chat of this name so many more messages of the writer's, and answers its id. */
export async function addMessages(writer: Reader, name: string, count: number): Promise<string> {
  const { data, error } = await writer.client
    .from("conversations")
    .select("id")
    .eq("name", name)
    .single<{ id: string }>();
  if (error) throw error;
  // Each one changes its chat's row, which takes the longer the more of them come in one statement.
  for (let first = 1; first <= count; first += 1000) {
    await sql(
      `insert into public.messages (conversation_id, sender_id, body)
       select $1, $2, 'Line ' || number
       from generate_series($3::int, least($3 + 999, $4::int)) as number`,
      [data.id, writer.id, first, count],
    );
  }
  // A hosted database does so by itself.
  await sql("analyze public.messages");
  return data.id;
}

export async function say(writer: Reader, chatId: string, text: string): Promise<void> {
  const message = { conversation_id: chatId, sender_id: writer.id, body: text };
  const { error } = await writer.client.from("messages").insert(message);
  if (error) throw error;
}
