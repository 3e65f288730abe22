export { CatalogGapsScreen as default } from "@/contributions/gaps/CatalogGapsScreen";
