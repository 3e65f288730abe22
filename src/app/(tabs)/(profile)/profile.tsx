export { ProfileScreen as default } from "@/people/ProfileScreen";
