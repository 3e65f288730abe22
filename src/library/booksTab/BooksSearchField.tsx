/*
 * Renders the search field for the books, with its text held by the parent. Beside the text it
 * shows an indicator while books are being updated and, once something is typed, a button to clear
 * it; both can show at once.
 */
import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import { useTranslation } from "react-i18next";

import { IconButton } from "@/ui/IconButton";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { TextField } from "@/ui/TextField";

interface BooksSearchFieldProps {
  text: string;
  /**
   * Called on every edit, and with an empty string by the clear button. Nothing is delayed here,
   * so any waiting between keystrokes is up to the caller.
   */
  onChange: (text: string) => void;
  /** Other books are on their way. */
  isUpdating: boolean;
}

export function BooksSearchField({ text, onChange, isUpdating }: BooksSearchFieldProps) {
  const { t } = useTranslation();
  return (
    <TextField
      label={t("library.shelfSearch.label")}
      hideLabel
      placeholder={t("library.shelfSearch.placeholder")}
      icon={Search}
      value={text}
      onChangeText={onChange}
      maxLength={100}
      autoCorrect={false}
      autoCapitalize="none"
      returnKeyType="search"
      accessory={
        <>
          {isUpdating && <LoadingIndicator aria-label={t("library.shelfSearch.searching")} />}
          {text !== "" && (
            <IconButton
              icon={X}
              label={t("library.shelfSearch.clear")}
              onPress={() => onChange("")}
              isPlain
            />
          )}
        </>
      }
    />
  );
}
