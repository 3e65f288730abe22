export { CatalogUpdatesScreen as default } from "@/contributions/updates/CatalogUpdatesScreen";
