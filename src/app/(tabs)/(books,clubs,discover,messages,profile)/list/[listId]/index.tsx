export { ListScreen as default } from "@/library/lists/ListScreen";
