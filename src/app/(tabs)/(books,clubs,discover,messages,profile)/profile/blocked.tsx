export { BlockedPeopleScreen as default } from "@/people/BlockedPeopleScreen";
