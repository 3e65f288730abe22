export { AddBookScreen as default } from "@/catalog/AddBookScreen";
