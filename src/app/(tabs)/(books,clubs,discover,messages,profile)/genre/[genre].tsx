export { GenreResultsScreen as default } from "@/catalog/GenreResultsScreen";
