export { VerifyScreen as default } from "@/backend/account/VerifyScreen";
