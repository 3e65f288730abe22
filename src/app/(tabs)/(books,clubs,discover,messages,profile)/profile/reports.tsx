export { ReportsScreen as default } from "@/crash/ReportsScreen";
