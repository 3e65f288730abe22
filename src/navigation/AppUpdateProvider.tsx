import { createContext, type ReactNode, use, useEffect, useState } from "react";

import { isSupabaseConfigured } from "@/backend/client";
import { createSetting, useStore } from "@/backend/store";
import { onForeground } from "@/ui/returns";

import { getAppInfo } from "./appInfo";
import {
  CURRENT,
  getLatestReleases,
  getUpdateStatus,
  isBannerVisible,
  parseBuildNumber,
  type UpdateStatus,
} from "./releases";

const CHECK_INTERVAL_MS = 30 * 60 * 1000;

const dismissedBuild = createSetting<number | null>(
  "quillmere.updates.dismissedBuild",
  parseBuildNumber,
  null,
);

interface AppUpdate {
  status: UpdateStatus;
  isBannerVisible: boolean;
  dismissBanner: () => void;
}

const AppUpdateContext = createContext<AppUpdate>({
  status: CURRENT,
  isBannerVisible: false,
  dismissBanner: () => undefined,
});

export const useAppUpdate = () => use(AppUpdateContext);

/** Looks for newer releases at the start and, at most every half hour, on return to the app. */
export function AppUpdateProvider({ children }: { children: ReactNode }) {
  const [status, setStatus] = useState(CURRENT);
  const dismissed = useStore(dismissedBuild);

  useEffect(() => watchReleases(setStatus), []);

  return (
    <AppUpdateContext
      value={{
        status,
        isBannerVisible: isBannerVisible(status, dismissed),
        dismissBanner: () => {
          if (status.kind === "available") dismissedBuild.set(status.release.buildNumber);
        },
      }}
    >
      {children}
    </AppUpdateContext>
  );
}

function watchReleases(onStatus: (status: UpdateStatus) => void): (() => void) | undefined {
  const { platform, buildNumber } = getAppInfo();
  const currentBuild = parseBuildNumber(buildNumber);
  if (!isSupabaseConfigured || currentBuild === null || platform !== "android") return undefined;

  let isWatching = true;
  let lastCheckAt = 0;

  async function check() {
    if (Date.now() - lastCheckAt < CHECK_INTERVAL_MS) return;
    lastCheckAt = Date.now();
    try {
      const { latest, latestRequired } = await getLatestReleases(platform);
      if (isWatching) onStatus(getUpdateStatus(currentBuild, latest, latestRequired));
    } catch {
      // Nobody is told: the next return to the app tries again at once.
      lastCheckAt = 0;
    }
  }

  void check();
  const stopListening = onForeground(() => void check());
  return () => {
    isWatching = false;
    stopListening();
  };
}
