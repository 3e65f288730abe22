import Pencil from "lucide-react-native/icons/pencil";
import Share from "lucide-react-native/icons/share-2";
import Trash from "lucide-react-native/icons/trash-2";
import { useState } from "react";

import { ActionMenu } from "../ActionMenu";
import { BookCover } from "../BookCover";
import { BottomSheet } from "../BottomSheet";
import { Button } from "../Button";
import { Chip } from "../Chip";
import { ConfirmMenu } from "../ConfirmMenu";
import { DateField } from "../DateField";
import type { IsoDay } from "../days";
import { DialogSheet } from "../DialogSheet";
import { TextField } from "../TextField";
import { Row } from "./Row";
import { drawCover, LONG_TITLE } from "./samples";

const KINDS = ["Options", "Picker", "Long menu", "Saving", "Confirmation", "Sheet", "Dialog"];

export function Dialogs() {
  const [shown, setShown] = useState<string | null>(null);
  const [status, setStatus] = useState("Reading");
  const [day, setDay] = useState<IsoDay | null>(null);
  const close = () => setShown(null);

  return (
    <>
      <Row>
        {KINDS.map((kind) => (
          <Button
            key={kind}
            label={kind}
            size="small"
            variant="secondary"
            onPress={() => setShown(kind)}
          />
        ))}
      </Row>
      <ActionMenu
        visible={shown === "Options"}
        title={LONG_TITLE}
        onClose={close}
        actions={[
          { label: "Rename", icon: Pencil, onPress: close },
          { label: "Share", icon: Share, description: "As a link or a picture", onPress: close },
          { label: "Nothing to undo", onPress: close, isDisabled: true },
          {
            label: "Delete list",
            icon: Trash,
            onPress: () => setShown("Confirmation"),
            isDestructive: true,
          },
        ]}
      />
      <ActionMenu
        visible={shown === "Picker"}
        title="Reading status"
        onClose={close}
        actions={["Not started", "Reading", "Finished", "Did not finish"].map((label) => ({
          label,
          isSelected: label === status,
          onPress: () => {
            setStatus(label);
            close();
          },
        }))}
      />
      <ActionMenu
        visible={shown === "Long menu"}
        title="Chapter"
        onClose={close}
        actions={Array.from({ length: 24 }, (_, index) => ({
          label: `Chapter ${index + 1}`,
          isSelected: index === 17,
          onPress: close,
        }))}
      />
      <ActionMenu
        visible={shown === "Saving"}
        title="Who sees the list"
        onClose={close}
        actions={[{ label: "Only me", isSelected: true, onPress: close }]}
        isBusy
        error="The last try failed. Check your connection."
      />
      <ConfirmMenu
        visible={shown === "Confirmation"}
        title="Delete this list?"
        message="The books in it stay in your library."
        confirmLabel="Delete list"
        confirmIcon={Trash}
        onConfirm={close}
        onClose={close}
      />
      <BottomSheet
        visible={shown === "Sheet"}
        title="New list"
        onClose={close}
        footer={
          <>
            <Button label="Cancel" variant="ghost" onPress={close} />
            <Button label="Create" onPress={close} />
          </>
        }
      >
        <TextField label="List name" autoFocus />
        <Row>
          <Chip label="Only me" isSelected onPress={() => undefined} />
          <Chip label="Friends" isSelected={false} onPress={() => undefined} />
        </Row>
        <DateField label="Begun" value={day} onChange={setDay} />
      </BottomSheet>
      <DialogSheet visible={shown === "Dialog"} title="Choose a cover" onClose={close}>
        <Row>
          {["#7A3B2E", "#2E5E7A", "#3F6B52", "#6A4C7D", "#8A6A1F", "#445"].map((color) => (
            <BookCover key={color} url={drawCover(color)} title="Emma" width={88} />
          ))}
        </Row>
      </DialogSheet>
    </>
  );
}
