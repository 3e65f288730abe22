export const port = Number(process.env.TEST_PORT ?? 8090);
export const address = `http://127.0.0.1:${port}`;

/** The web app is built for the backend that serves it. Journeys add their readers there too. */
Object.assign(process.env, {
  EXPO_OFFLINE: "1",
  EXPO_PUBLIC_SUPABASE_URL: address,
  EXPO_PUBLIC_SUPABASE_PUBLISHABLE_KEY: "sb_publishable_quillmere_local",
  EXPO_PUBLIC_OPEN_LIBRARY_URL: `${address}/local/open-library`,
  EXPO_PUBLIC_OPEN_LIBRARY_COVERS_URL: `${address}/local/open-library`,
  LOCAL_PASSWORD_ROUNDS: "4",
});

export const serverCommand = `tsx local/server.ts --port ${port} --memory --test --until-input-ends`;
