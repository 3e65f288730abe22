export { UserBooksScreen as default } from "@/people/UserBooksScreen";
