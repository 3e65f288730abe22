export { ReportsScreen as default } from "@/safety/ReportsScreen";
