export { NewMessageScreen as default } from "@/chat/new/NewMessageScreen";
