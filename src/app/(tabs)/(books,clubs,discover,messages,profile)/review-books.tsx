export { ReviewBooksScreen as default } from "@/catalog/scan/ReviewBooksScreen";
