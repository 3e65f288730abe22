export { TagResultsScreen as default } from "@/catalog/TagResultsScreen";
