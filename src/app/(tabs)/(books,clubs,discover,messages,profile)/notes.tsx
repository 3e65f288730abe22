export { MyNotesScreen as default } from "@/notes/MyNotesScreen";
