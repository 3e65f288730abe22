export { ChartsScreen as default } from "@/discover/ChartsScreen";
