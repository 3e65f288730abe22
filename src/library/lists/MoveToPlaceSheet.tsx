import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button } from "@/ui/Button";
import { placeFromNumber } from "@/ui/reorder";
import { TextField } from "@/ui/TextField";

interface MoveToPlaceSheetProps {
  title: string;
  count: number;
  /** The place is counted from 0. */
  onMove: (place: number) => void;
  onClose: () => void;
}

/** Asks for the number of a book's new place. */
export function MoveToPlaceSheet({ title, count, onMove, onClose }: MoveToPlaceSheetProps) {
  const { t } = useTranslation();
  const [typed, setTyped] = useState("");
  const [hasProblem, setHasProblem] = useState(false);

  function move() {
    const place = placeFromNumber(typed, count);
    if (place === null) setHasProblem(true);
    else onMove(place);
  }

  return (
    <BottomSheet
      visible
      title={t("library.lists.order.moveTitle", { title })}
      onClose={onClose}
      footer={<Button label={t("library.lists.order.moveButton")} onPress={move} />}
    >
      <TextField
        label={t("library.lists.order.moveField", { count })}
        value={typed}
        onChangeText={(text) => {
          setTyped(text);
          setHasProblem(false);
        }}
        helperText={hasProblem ? t("library.lists.order.invalidNumber", { count }) : null}
        helperTone="danger"
        keyboardType="number-pad"
        returnKeyType="done"
        maxLength={3}
        onSubmitEditing={move}
        autoFocus
      />
    </BottomSheet>
  );
}
