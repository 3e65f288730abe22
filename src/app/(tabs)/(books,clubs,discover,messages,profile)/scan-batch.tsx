export { BatchScanScreen as default } from "@/catalog/scan/BatchScanScreen";
