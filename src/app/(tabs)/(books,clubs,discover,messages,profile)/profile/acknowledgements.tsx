export { AcknowledgementsScreen as default } from "@/settings/acknowledgements/AcknowledgementsScreen";
