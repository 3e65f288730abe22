import * as Application from "expo-application";
import Constants from "expo-constants";
import * as Device from "expo-device";
import { Platform } from "react-native";

export interface AppInfo {
  platform: string;
  appVersion: string | null;
  buildNumber: string | null;
  osVersion: string | null;
  deviceModel: string | null;
}

/** What runs here, and on what. A browser has the version from the settings that it was built with. */
export function getAppInfo(): AppInfo {
  return {
    platform: Platform.OS,
    appVersion: Application.nativeApplicationVersion ?? Constants.expoConfig?.version ?? null,
    buildNumber: Application.nativeBuildVersion ?? null,
    // Some browsers give an empty one, and have nothing else to say either.
    osVersion: Device.osVersion || (Platform.OS === "web" ? null : String(Platform.Version)),
    deviceModel: Device.modelName,
  };
}
