import { Button } from "./Button";
import { Card } from "./Card";
import { ThemedText } from "./ThemedText";

interface InlinePromptProps {
  message: string;
  primaryLabel: string;
  onPrimary: () => void;
  secondaryLabel: string;
  onSecondary: () => void;
}

/** Asks for a confirmation inside the page. */
export function InlinePrompt(props: InlinePromptProps) {
  return (
    <Card aria-live="polite">
      <ThemedText>{props.message}</ThemedText>
      <Button label={props.primaryLabel} onPress={props.onPrimary} />
      <Button label={props.secondaryLabel} onPress={props.onSecondary} variant="secondary" />
    </Card>
  );
}
