export { AddBookScreen as default } from "@/catalog/add/AddBookScreen";
