export { ClubSettingsRouteScreen as default } from "@/clubs/settings/ClubSettingsScreen";
