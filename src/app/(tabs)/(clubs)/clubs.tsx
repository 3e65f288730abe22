export { ClubsScreen as default } from "@/clubs/tab/ClubsScreen";
