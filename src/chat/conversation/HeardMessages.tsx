import { useEffect, useState } from "react";

import { useOwnPage } from "@/navigation/navigation";
import { announce } from "@/ui/announce";
import { useStable } from "@/ui/hooks";

import type { ChatMessage } from "../messages";
import { useMessageTexts } from "./messageTexts";

interface HeardMessagesProps {
  /** The newest first. */
  messages: readonly ChatMessage[];
  myUserId: string | null;
}

/** What others write while the chat is open is read out, once: also when a newer message goes away. */
export function HeardMessages({ messages, myUserId }: HeardMessagesProps) {
  const [heardId, setHeardId] = useState(messages[0]?.id ?? 0);
  const news = messages.find(({ id, sender }) => id > heardId && sender?.id !== myUserId);
  if (!news) return null;
  return <HeardMessage key={news.id} message={news} myUserId={myUserId} onHeard={setHeardId} />;
}

interface HeardMessageProps {
  message: ChatMessage;
  myUserId: string | null;
  onHeard: (id: number) => void;
}

function HeardMessage({ onHeard, ...props }: HeardMessageProps) {
  const { label } = useMessageTexts({ sectionLabel: null, ...props });
  const page = useOwnPage();
  const tell = useStable(() => {
    if (page.isShown()) announce(label);
    onHeard(props.message.id);
  });
  useEffect(tell, [tell]);
  return null;
}
