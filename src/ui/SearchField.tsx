import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import type { Ref } from "react";
import type { TextInput } from "react-native";

import { IconButton } from "./IconButton";
import { LoadingIndicator } from "./LoadingIndicator";
import { TextField } from "./TextField";

interface SearchFieldProps {
  /** Spoken; the placeholder says the same to everyone else. */
  label: string;
  placeholder: string;
  value: string;
  onChange: (text: string) => void;
  clearLabel: string;
  /** The keyboard's search key. */
  onSubmit?: () => void;
  /** In place of just emptying the field. */
  onClear?: () => void;
  /** What is said while an answer is on its way. */
  busyLabel?: string | null;
  maxLength?: number;
  ref?: Ref<TextInput>;
}

export function SearchField({
  label,
  placeholder,
  value,
  onChange,
  clearLabel,
  onSubmit,
  onClear = () => onChange(""),
  busyLabel,
  maxLength,
  ref,
}: SearchFieldProps) {
  return (
    <TextField
      ref={ref}
      label={label}
      hideLabel
      placeholder={placeholder}
      icon={Search}
      value={value}
      onChangeText={onChange}
      maxLength={maxLength}
      autoCorrect={false}
      autoCapitalize="none"
      returnKeyType="search"
      onSubmitEditing={onSubmit}
      accessory={
        <>
          {busyLabel && <LoadingIndicator aria-label={busyLabel} />}
          {value !== "" && <IconButton icon={X} label={clearLabel} onPress={onClear} isPlain />}
        </>
      }
    />
  );
}
