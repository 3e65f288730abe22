import { ExportScreen } from "@/transfer/export/ExportScreen";

export default function ExportLibraryScreen() {
  return <ExportScreen />;
}
