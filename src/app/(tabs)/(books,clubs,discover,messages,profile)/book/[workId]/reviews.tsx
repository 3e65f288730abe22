export { BookReviewsScreen as default } from "@/book/BookReviewsScreen";
