export { ShowcaseScreen as default } from "@/people/ShowcaseScreen";
