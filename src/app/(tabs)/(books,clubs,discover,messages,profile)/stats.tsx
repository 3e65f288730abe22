export { StatsScreen as default } from "@/stats/page/StatsScreen";
