export { DiscoverScreen as default } from "@/discover/DiscoverScreen";
