export { ResetPasswordScreen as default } from "@/backend/account/ResetPasswordScreen";
