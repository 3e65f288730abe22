export { ChatInfoScreen as default } from "@/chat/info/ChatInfoScreen";
