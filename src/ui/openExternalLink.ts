import { Linking } from "react-native";

/** Hands a web address to the system. Addresses come from outside: no other kind is opened. */
export async function openExternalLink(address: string): Promise<void> {
  if (!/^https?:\/\//i.test(address)) throw new Error("Only web addresses can be opened");
  await Linking.openURL(address);
}
