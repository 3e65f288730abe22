import { ImportScreen } from "@/transfer/import/page/ImportScreen";

export default function ImportLibraryScreen() {
  return <ImportScreen />;
}
