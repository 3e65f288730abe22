import Clock from "lucide-react-native/icons/clock";
import { useState } from "react";
import { View } from "react-native";

import { Avatar } from "../Avatar";
import { Chip } from "../Chip";
import { ChipChoice } from "../ChipChoice";
import { ChoiceRow } from "../ChoiceRow";
import { PickRow } from "../PickRow";
import { moveItem } from "../reorder";
import { ReorderList } from "../ReorderList";
import { SwitchRow } from "../SwitchRow";
import { ThemedText } from "../ThemedText";
import { ViewTabs } from "../ViewTabs";
import { Row } from "./Row";
import { LONG_WORD } from "./samples";

const UNITS = ["Pages", "Percent", "Time"];
const AUDIENCES = [
  ["Only me", "Nobody else sees this list."],
  ["Friends", "Your friends find it on your profile."],
  ["Everyone", "It can be found by everyone who reads here."],
] as const;

export function Choices() {
  const [unit, setUnit] = useState("Pages");
  const [audience, setAudience] = useState("Friends");
  const [hasSpoilers, setHasSpoilers] = useState(true);
  const [people, setPeople] = useState(["Ada Lovelace"]);
  const [queue, setQueue] = useState(["Emma", "Persuasion", "Middlemarch", "Villette"]);

  const toggle = (person: string) =>
    setPeople(people.includes(person) ? people.filter((p) => p !== person) : [...people, person]);

  return (
    <>
      <ViewTabs
        value={unit}
        options={UNITS.map((label) => ({ value: label, label }))}
        onChange={setUnit}
      />
      <ChipChoice
        label="Track by"
        labelType="small"
        helperText="A percent needs no total."
        options={UNITS}
        nameOf={(label) => label}
        value={unit}
        onChange={setUnit}
      />
      <Row>
        <Chip label="Late" icon={Clock} isSelected={false} onPress={() => undefined} />
        <Chip label="Off" isSelected={false} onPress={() => undefined} disabled />
        <Chip label={LONG_WORD} isSelected onPress={() => undefined} disabled />
      </Row>
      <View role="radiogroup" aria-label="Who sees the list">
        {AUDIENCES.map(([label, help], index) => (
          <ChoiceRow
            key={label}
            label={label}
            help={help}
            isFirst={index === 0}
            isSelected={label === audience}
            onPress={() => setAudience(label)}
          />
        ))}
      </View>
      <View>
        <SwitchRow
          label="Contains spoilers"
          help="Others tap Show to read your thoughts."
          isOn={hasSpoilers}
          onChange={setHasSpoilers}
        />
        <SwitchRow label="Not to be changed" isOn={false} onChange={() => undefined} disabled />
      </View>
      <View>
        {["Ada Lovelace", "Ben", LONG_WORD].map((person) => (
          <PickRow
            key={person}
            label={person}
            detail="Friend"
            picture={<Avatar url={null} name={person} size={40} />}
            isSelected={people.includes(person)}
            onPress={() => toggle(person)}
          />
        ))}
      </View>
      <ReorderList
        items={queue}
        keyOf={(title) => title}
        rowHeight={52}
        isBusy={false}
        handleLabel={(title) => `Move ${title}`}
        handleHint="Drag, or use the arrow keys."
        moveLabels={{ up: "Move up", down: "Move down" }}
        renderRow={(title) => <ThemedText>{title}</ThemedText>}
        onMove={(from, to) => setQueue(moveItem(queue, from, to))}
        testIDPrefix="gallery-queue"
      />
    </>
  );
}
