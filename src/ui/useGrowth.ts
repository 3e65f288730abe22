import type { RefObject } from "react";
import type { TextInput } from "react-native";

/** A phone's fields grow by themselves. */
export function useGrowth(_field: RefObject<TextInput | null>, _text: string | undefined): void {}
