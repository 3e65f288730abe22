export { ConnectionsScreen as default } from "@/people/ConnectionsScreen";
