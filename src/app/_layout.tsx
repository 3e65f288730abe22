export { CrashScreen as ErrorBoundary } from "@/crash/CrashScreen";
export { RootLayout as default } from "@/shell/RootLayout";
