// Made for one machine: the server listens on the loopback address only.
export const publishableKey = process.env.LOCAL_PUBLISHABLE_KEY ?? "sb_publishable_quillmere_local";
export const secretKey = process.env.LOCAL_SECRET_KEY ?? "sb_secret_quillmere_local";
export const tokenSecret = process.env.LOCAL_TOKEN_SECRET ?? "quillmere-local-token-secret";

export const defaultPort = 54321;

/** What a password's hash costs: two to this power. Tests take the cheapest. */
export const passwordRounds = Number(process.env.LOCAL_PASSWORD_ROUNDS ?? 8);
