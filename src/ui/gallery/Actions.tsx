import BookOpen from "lucide-react-native/icons/book-open";
import Heart from "lucide-react-native/icons/heart";
import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";

import { Button } from "../Button";
import { IconButton } from "../IconButton";
import { LoadingIndicator } from "../LoadingIndicator";
import { TabHeader } from "../TabHeader";
import { TextLink } from "../TextLink";
import { Row } from "./Row";
import { LONG_TITLE } from "./samples";

const VARIANTS = ["primary", "secondary", "ghost"] as const;
const nothing = () => undefined;

export function Actions() {
  const [isSaved, setIsSaved] = useState(true);
  return (
    <>
      {VARIANTS.map((variant) => (
        <Button key={variant} label={`Regular ${variant}`} variant={variant} onPress={nothing} />
      ))}
      {VARIANTS.map((variant) => (
        <Row key={variant}>
          <Button label="Small" size="small" variant={variant} onPress={nothing} />
          <Button label="Add" icon={Plus} size="small" variant={variant} onPress={nothing} />
          <Button label="Saving" size="small" variant={variant} onPress={nothing} loading />
          <Button label="Off" size="small" variant={variant} onPress={nothing} disabled />
        </Row>
      ))}
      <Button label={`Start reading ${LONG_TITLE}`} icon={BookOpen} onPress={nothing} />
      <Row>
        <IconButton icon={Plus} label="Add a book" onPress={nothing} />
        <IconButton icon={Plus} label="Add a plain book" onPress={nothing} isPlain />
        <IconButton
          icon={Heart}
          label="Favorite"
          onPress={() => setIsSaved(!isSaved)}
          isSelected={isSaved}
        />
        <IconButton icon={Plus} label="Adding a book" onPress={nothing} loading />
        <IconButton icon={Plus} label="Can't add a book" onPress={nothing} disabled />
        <LoadingIndicator />
      </Row>
      <Row>
        <TextLink label="Edit" onPress={nothing} />
        <TextLink label="Add to calendar" icon={Plus} color="textSecondary" onPress={nothing} />
        <TextLink label="Show all" isInText onPress={nothing} />
        <TextLink label={LONG_TITLE} role="link" onPress={nothing} />
      </Row>
      <TabHeader title="Messages">
        <IconButton icon={Plus} label="New message" onPress={nothing} />
        <IconButton icon={Heart} label="Favorites" onPress={nothing} />
      </TabHeader>
      <TabHeader title={LONG_TITLE}>
        <Button label="New club" size="small" onPress={nothing} />
      </TabHeader>
    </>
  );
}
