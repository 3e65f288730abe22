export { AuthorScreen as default } from "@/catalog/AuthorScreen";
