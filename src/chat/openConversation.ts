let openId: string | null = null;

/** The chat on screen. Notifications keep quiet about its messages. */
export const getOpenConversation = (): string | null => openId;

export function setOpenConversation(id: string | null): void {
  openId = id;
}
