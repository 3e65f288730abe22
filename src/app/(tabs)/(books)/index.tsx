export { LibraryScreen as default } from "@/library/booksTab/LibraryScreen";
