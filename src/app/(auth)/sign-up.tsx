export { SignUpScreen as default } from "@/backend/account/SignUpScreen";
