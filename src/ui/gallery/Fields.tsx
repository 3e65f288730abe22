import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import { useState } from "react";

import { CharactersLeft } from "../CharactersLeft";
import { DateField } from "../DateField";
import type { IsoDay } from "../days";
import { IconButton } from "../IconButton";
import { StarRatingDisplay, StarRatingInput } from "../StarRating";
import type { StarValue } from "../stars";
import { TextField } from "../TextField";

export function Fields() {
  const [query, setQuery] = useState("Robinson");
  const [name, setName] = useState("");
  const [thoughts, setThoughts] = useState("What stood out to me");
  const [day, setDay] = useState<IsoDay | null>(null);
  const [stars, setStars] = useState<StarValue>(3.5);
  return (
    <>
      <TextField
        label="Search your books"
        hideLabel
        icon={Search}
        value={query}
        onChangeText={setQuery}
        accessory={
          <IconButton icon={X} label="Clear the search" onPress={() => setQuery("")} isPlain />
        }
      />
      <TextField
        label="List name"
        placeholder="Winter evenings"
        value={name}
        onChangeText={setName}
        helperText={name ? "That name is free." : "Up to 60 characters."}
        helperTone={name ? "success" : "neutral"}
      />
      <TextField
        label="Username"
        defaultValue="ada lovelace"
        helperText="A username has no spaces."
        helperTone="danger"
      />
      <TextField
        label="Your thoughts"
        value={thoughts}
        onChangeText={setThoughts}
        maxLength={60}
        multiline
      />
      <CharactersLeft length={thoughts.length} limit={60} />
      <DateField label="Finished" value={day} onChange={setDay} />
      <StarRatingInput value={stars} onChange={setStars} testIDPrefix="gallery-stars" />
      <StarRatingDisplay stars={3.5} hasNumber />
    </>
  );
}
