export { SendBookScreen as default } from "@/chat/send/SendBookScreen";
