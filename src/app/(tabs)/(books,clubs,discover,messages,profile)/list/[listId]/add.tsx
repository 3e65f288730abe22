export { ListAddBooksScreen as default } from "@/library/lists/ListAddBooksScreen";
