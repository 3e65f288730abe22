export { StartBuddyReadScreen as default } from "@/rafts/page/StartBuddyReadScreen";
