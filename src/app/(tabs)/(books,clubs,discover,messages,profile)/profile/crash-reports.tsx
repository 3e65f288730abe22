export { UnfinishedScreen as default } from "@/shell/UnfinishedScreen";
