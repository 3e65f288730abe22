export { AuthLayout as default } from "@/account/AuthLayout";
export const unstable_settings = { anchor: "sign-in" };
