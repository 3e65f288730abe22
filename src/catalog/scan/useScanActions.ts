import Barcode from "lucide-react-native/icons/barcode";
import Layers from "lucide-react-native/icons/layers";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import type { MenuAction } from "@/ui/ActionMenu";

import { useCanScan } from "./ScannerCamera";

/** The rows of a menu that open the pages for one book and for a stack. */
export function useScanActions(onClose: () => void): MenuAction[] {
  const { t } = useTranslation();
  const canScan = useCanScan();
  const closeAndOpen = (page: "/scan" | "/scan-batch") => () => {
    onClose();
    openPage(page);
  };
  return [
    {
      label: t(canScan ? "library.scan" : "scan.titleWithoutCamera"),
      description: t(canScan ? "library.addMenu.scanHint" : "library.addMenu.isbnHint"),
      icon: Barcode,
      onPress: closeAndOpen("/scan"),
    },
    {
      label: t(canScan ? "library.scanMany" : "library.batch.titleWithoutCamera"),
      description: t("library.addMenu.scanManyHint"),
      icon: Layers,
      onPress: closeAndOpen("/scan-batch"),
    },
  ];
}
