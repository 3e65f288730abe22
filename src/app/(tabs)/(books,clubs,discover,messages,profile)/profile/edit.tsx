export { EditProfileScreen as default } from "@/people/EditProfileScreen";
