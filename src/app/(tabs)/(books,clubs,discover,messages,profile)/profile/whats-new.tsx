export { WhatsNewScreen as default } from "@/notifications/whatsNew/WhatsNewScreen";
