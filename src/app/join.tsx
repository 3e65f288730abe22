export { JoinClubScreen as default } from "@/clubs/tab/JoinClubScreen";
