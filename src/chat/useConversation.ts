import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";

import { useStore } from "@/backend/store";

import { createConversationSync } from "./conversationSync";
import { getOpenConversation, setOpenConversation } from "./openConversation";

/** The chat of a page that is there for this one chat only. */
export function useConversation(conversationId: string) {
  const [sync] = useState(() => createConversationSync(conversationId));
  useEffect(() => sync.start(), [sync]);

  useFocusEffect(
    useCallback(() => {
      setOpenConversation(conversationId);
      sync.setShown(true);
      return () => {
        // Another chat may have come into view before this one learns that it has left.
        if (getOpenConversation() === conversationId) setOpenConversation(null);
        sync.setShown(false);
      };
    }, [conversationId, sync]),
  );

  return { ...useStore(sync.store), sync };
}
