export { ReadingTogetherScreen as default } from "@/rafts/ReadingTogetherScreen";
