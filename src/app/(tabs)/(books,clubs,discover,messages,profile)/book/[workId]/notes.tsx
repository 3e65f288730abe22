export { BookNotesScreen as default } from "@/notes/BookNotesScreen";
