export { ClubRouteScreen as default } from "@/clubs/page/ClubScreen";
