import { Linking } from "react-native";

/**
 * Hands a web address to the system. Addresses come from outside: no other kind is opened.
 * `isSecure` is for what nobody may exchange on its way, such as an installer.
 */
export async function openExternalLink(address: string, { isSecure = false } = {}): Promise<void> {
  const allowed = isSecure ? /^https:\/\//i : /^https?:\/\//i;
  if (!allowed.test(address)) throw new Error("Addresses of this kind aren't opened");
  await Linking.openURL(address);
}
