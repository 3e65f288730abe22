import { nativeBuildVersion } from "expo-application";

/** What is only typed so far. A phone has one window. */
export { deviceStore as windowStore } from "./deviceStore";

/** Names the build of the app that runs. */
export const BUILD: string | null = nativeBuildVersion;
