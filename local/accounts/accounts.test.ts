import { supabase } from "@/backend/client";

import { addReader, guestClient, serviceClient, signInAs, sql } from "../testing/readers";

test("x", async () => {
  const ada = await addReader();
  await signInAs(ada);
  const { data } = await supabase.auth.getUser();
  expect(data.user?.id).toBe(ada.id);
  expect((await supabase.from("profiles").select("username").eq("id", ada.id)).data).toEqual([
    { username: ada.username },
  ]);
  void [guestClient, serviceClient, sql];
});
