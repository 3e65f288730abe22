import { waitFor } from "@testing-library/react-native";

import { makeRequestKey } from "@/backend/requestKey";
import { startDirectChat } from "@/chat/conversations";
import { sendBook, sendMessage } from "@/chat/messages";
import { postClubAnnouncement } from "@/clubs/announcements";
import { createClubWithSettings } from "@/clubs/clubs";
import { getMyFriendLink, redeemFriendCode } from "@/people/friendCodes";
import { acceptFriendRequest, sendFriendRequest } from "@/people/relationships";
import { startClubPoll } from "@/picks/polls/polls";

import { backendUrl } from "../../local/testing/backend";
import { addReader, signInAs } from "../../local/testing/readers";
import { addWork, insert } from "../../supabase/tests/rows";
import { registerPushDevice } from "./notificationService";

test("what others should hear of goes out right after it was written", async () => {
  const [ada, ben, cleo] = [await addReader(), await addReader(), await addReader()];
  for (const reader of [ada, ben, cleo]) {
    await signInAs(reader);
    await registerPushDevice(`ExpoPushToken[${reader.id}]`, "android");
  }
  const expectNote = (reader: typeof ada, kind: string, count = 1) =>
    waitFor(async () => {
      const reply = await fetch(`${backendUrl}/local/push/`);
      const notes = (await reply.json()) as { to: string; data: { kind: string } }[];
      const heard = notes.filter(({ to, data }) => to.includes(reader.id) && data.kind === kind);
      expect(heard).toHaveLength(count);
    });

  const cleosCode = await getMyFriendLink();
  await signInAs(ada);
  await redeemFriendCode(cleosCode);
  await expectNote(cleo, "friend_request");
  await sendFriendRequest(ben.id);
  await expectNote(ben, "friend_request");
  await signInAs(ben);
  await acceptFriendRequest(ada.id);
  await expectNote(ada, "friend_accepted");

  const [book, other] = [await addWork(), await addWork()];
  const chat = await startDirectChat(ada.id);
  await sendMessage(makeRequestKey(), chat, { text: "Hello" });
  await expectNote(ada, "message");
  await sendBook(makeRequestKey(), chat, book.id, "");
  await expectNote(ada, "message", 2);

  const club = await createClubWithSettings({
    name: "Night Owls",
    description: "",
    visibility: "private",
    is_listed: false,
    has_public_preview: false,
  });
  await insert("club_members", { club_id: club, user_id: ada.id });
  await postClubAnnouncement(crypto.randomUUID(), club, "Hello");
  await expectNote(ada, "club_announcement");
  await startClubPoll(club, [book.id, other.id], new Date(Date.now() + 2 * 60 * 60 * 1000));
  await expectNote(ada, "club_poll");
}, 60_000);
