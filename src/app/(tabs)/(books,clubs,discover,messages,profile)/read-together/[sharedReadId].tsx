export { SharedReadScreen as default } from "@/rafts/page/SharedReadScreen";
