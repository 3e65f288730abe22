import { Text } from "react-native";

export default function RootLayout() {
  return <Text>Quillmere</Text>;
}
