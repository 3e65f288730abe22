/*
 * Offers the ways to add a book as one action menu: the scan actions first, then search, adding a
 * missing book and import. The scan actions get the closing callback handed to their hook, while
 * the other three are wrapped here so that they close the menu too.
 */
import BookPlus from "lucide-react-native/icons/book-plus";
import Import from "lucide-react-native/icons/import";
import Search from "lucide-react-native/icons/search";

import { useTranslation } from "@/backend/i18n";
import { useScanActions } from "@/catalog/scan/useScanActions";
import { openPage } from "@/navigation/navigation";
import { ActionMenu } from "@/ui/ActionMenu";

import { findBook } from "../findBook";

/** The ways in which a book gets into the library. */
export function AddMenu({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const scanActions = useScanActions(onClose);
  // Returns a press handler instead of running at once. The menu is told to close before the next
  // page or search opens, so it isn't left open over it.
  const closeAnd = (open: () => void) => () => {
    onClose();
    open();
  };

  return (
    <ActionMenu
      visible={visible}
      title={t("library.add")}
      onClose={onClose}
      actions={[
        ...scanActions,
        {
          label: t("library.addMenu.search"),
          description: t("library.addMenu.searchHint"),
          icon: Search,
          onPress: closeAnd(findBook),
        },
        {
          label: t("library.addMissing"),
          description: t("library.addMenu.addMissingHint"),
          icon: BookPlus,
          onPress: closeAnd(() => openPage("/add-book")),
        },
        {
          label: t("library.addMenu.import"),
          description: t("library.addMenu.importHint"),
          icon: Import,
          onPress: closeAnd(() => openPage("/profile/import")),
        },
      ]}
    />
  );
}
