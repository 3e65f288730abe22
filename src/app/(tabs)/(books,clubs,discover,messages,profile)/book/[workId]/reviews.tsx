export { BookReviewsScreen as default } from "@/book/reviews/BookReviewsScreen";
