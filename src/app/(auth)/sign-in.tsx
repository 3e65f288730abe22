export { SignInScreen as default } from "@/backend/account/SignInScreen";
