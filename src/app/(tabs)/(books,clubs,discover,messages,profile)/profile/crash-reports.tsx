export { CrashReportsScreen as default } from "@/crash/CrashReportsScreen";
