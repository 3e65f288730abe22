export { DeleteAccountScreen as default } from "@/backend/account/DeleteAccountScreen";
