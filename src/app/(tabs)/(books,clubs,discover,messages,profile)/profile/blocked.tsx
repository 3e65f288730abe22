export { BlockedPeopleScreen as default } from "@/safety/BlockedPeopleScreen";
