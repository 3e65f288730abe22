export { ListOrderScreen as default } from "@/library/lists/ListOrderScreen";
