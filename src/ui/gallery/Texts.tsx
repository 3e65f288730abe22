import { ClampedText } from "../ClampedText";
import { ErrorText } from "../ErrorText";
import { Fonts } from "../theme";
import { ThemedText, type ThemedTextType } from "../ThemedText";
import { LONG_WORD, PARAGRAPH } from "./samples";

const TYPES: ThemedTextType[] = [
  "title",
  "subtitle",
  "default",
  "small",
  "smallBold",
  "link",
  "linkPrimary",
  "code",
];

export function Texts() {
  return (
    <>
      {TYPES.map((type) => (
        <ThemedText key={type} type={type}>
          {type === "title" ? "Quillmere" : `${type}: a book in the hand`}
        </ThemedText>
      ))}
      <ThemedText themeColor="textSecondary">Secondary text</ThemedText>
      <ThemedText themeColor="success">It went well</ThemedText>
      <ErrorText message="Give the list a name of up to 60 characters." />
      <ThemedText style={{ fontFamily: Fonts.serif }}>A quote stands in the serif font.</ThemedText>
      <ClampedText lines={3}>{PARAGRAPH}</ClampedText>
      <ClampedText lines={3}>Short enough to need no button.</ClampedText>
      <ThemedText>{LONG_WORD}</ThemedText>
    </>
  );
}
