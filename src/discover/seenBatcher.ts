import { SEEN_BATCH_LIMIT } from "./feed";

const SEEN_DELAY_MS = 700;

interface SeenBatcherOptions {
  send: (sessionId: string, workIds: string[]) => Promise<void>;
  onError: (error: unknown) => void;
}

/** Collects the books that a reader has seen and reports them together, each once in a session. */
export function createSeenBatcher({ send, onError }: SeenBatcherOptions) {
  let sessionId: string | null = null;
  let queue: string[] = [];
  let sent = new Set<string>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isSending = false;

  async function flush(): Promise<void> {
    timer = undefined;
    const ownSession = sessionId;
    if (!ownSession || isSending) return;
    isSending = true;
    while (queue.length > 0 && sessionId === ownSession) {
      const batch = queue.splice(0, SEEN_BATCH_LIMIT);
      batch.forEach((workId) => sent.add(workId));
      try {
        await send(ownSession, batch);
      } catch (error) {
        if (sessionId !== ownSession) break;
        // They go out again with what is seen next.
        batch.forEach((workId) => sent.delete(workId));
        queue.push(...batch);
        onError(error);
        break;
      }
    }
    isSending = false;
    // A feed that began meanwhile has waited for this.
    if (sessionId !== ownSession && queue.length > 0) schedule();
  }

  function schedule(): void {
    timer ??= setTimeout(() => void flush(), SEEN_DELAY_MS);
  }

  return {
    setSession(next: string | null): void {
      if (next === sessionId) return;
      sessionId = next;
      queue = [];
      sent = new Set();
      clearTimeout(timer);
      timer = undefined;
    },

    observe(workIds: readonly string[]): void {
      if (!sessionId) return;
      for (const workId of workIds) {
        if (!sent.has(workId) && !queue.includes(workId)) queue.push(workId);
      }
      if (queue.length > 0 && !isSending) schedule();
    },
  };
}
