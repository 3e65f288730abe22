export { StartBuddyReadScreen as default } from "@/rafts/StartBuddyReadScreen";
