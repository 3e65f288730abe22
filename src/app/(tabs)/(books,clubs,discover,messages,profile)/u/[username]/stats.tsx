export { UserStatsScreen as default } from "@/stats/page/UserStatsScreen";
