import { type RefObject, useLayoutEffect } from "react";
import type { TextInput } from "react-native";

const growsByItself = CSS.supports("field-sizing", "content");

/** Keeps a field of several lines as high as its text, which not all browsers do. */
export function useGrowth(field: RefObject<TextInput | null>, text: string | undefined): void {
  useLayoutEffect(() => {
    if (!growsByItself) fitHeight(field.current);
  }, [field, text]);
}

function fitHeight(field: unknown): void {
  if (!(field instanceof HTMLTextAreaElement)) return;
  field.style.height = "0";
  field.style.height = `${field.scrollHeight}px`;
}
