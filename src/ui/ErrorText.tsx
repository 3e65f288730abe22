import { ThemedText } from "./ThemedText";

/** What went wrong, under the control that failed. Nothing without a message. */
export function ErrorText({ message }: { message: string | null | undefined }) {
  if (!message) return null;
  return (
    <ThemedText type="small" themeColor="danger" role="alert" aria-live="assertive">
      {message}
    </ThemedText>
  );
}
