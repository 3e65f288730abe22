import { useEffect } from "react";

import { avatarUrl } from "@/account/person";
import { getMyProfileDetails, onMyProfileChanged } from "@/people/myProfile";
import { useLoad } from "@/ui/hooks";

export interface MyAvatar {
  url: string | null;
  name: string;
}

/** The signed-in reader's photo and name; null until they are known, and for guests. */
export function useMyAvatar(userId: string | null): MyAvatar | null {
  const { data, error, reload } = useLoad(
    async () => {
      if (!userId) return null;
      const { avatarPath, displayName, username } = await getMyProfileDetails();
      return { url: avatarUrl(avatarPath), name: displayName || username };
    },
    [userId],
    { on: "focus" },
  );
  useEffect(() => onMyProfileChanged(() => void reload()), [reload]);

  return (!error && data) || null;
}
