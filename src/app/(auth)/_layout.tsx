export { AuthLayout as default } from "@/backend/account/AuthLayout";
export const unstable_settings = { anchor: "sign-in" };
