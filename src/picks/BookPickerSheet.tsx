import { useWindowDimensions, View } from "react-native";

import { ClubBookPicker } from "@/clubs/books/ClubBookPicker";
import { type ClubBookChoice, getPickedWorkId } from "@/clubs/books/pickedBook";
import { BottomSheet } from "@/ui/BottomSheet";
import { useAction } from "@/ui/hooks";

const NO_MARKS = new Map<string, string>();

interface BookPickerSheetProps {
  title: string;
  /** With a book that is in the catalog. The sheet closes when this has gone well. */
  onPick: (workId: string) => Promise<unknown>;
  onClose: () => void;
}

/** Where a member finds a book for one of the club's lists. */
export function BookPickerSheet({ title, onPick, onClose }: BookPickerSheetProps) {
  const { height } = useWindowDimensions();
  const pick = useAction(async (choice: ClubBookChoice) => onPick(await getPickedWorkId(choice)));
  const close = () => {
    if (!pick.isBusy) onClose();
  };

  return (
    <BottomSheet visible title={title} onClose={close}>
      {/* As high as its results will be, so that they don't push the field away from the finger. */}
      <View style={{ minHeight: height * 0.6 }}>
        <ClubBookPicker
          isBusy={pick.isBusy}
          error={pick.error}
          listedBooks={NO_MARKS}
          canSearchIsbndb={false}
          onSelect={async (choice) => {
            if (await pick.run(choice)) onClose();
          }}
          onCancel={close}
        />
      </View>
    </BottomSheet>
  );
}
