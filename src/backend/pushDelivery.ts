import { invokeFunction } from "./calls";

/**
 * Has the backend deliver what it wants to tell others on their phones. Called after each write of which
 * they hear. Nobody waits for it: what it doesn't deliver goes out with the next call.
 */
export function requestPushDelivery(): void {
  invokeFunction("send-push", {}).catch(() => undefined);
}
