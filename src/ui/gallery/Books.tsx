import Ellipsis from "lucide-react-native/icons/ellipsis";

import { Avatar } from "../Avatar";
import { BookCover } from "../BookCover";
import { BookLine } from "../BookLine";
import { IconButton } from "../IconButton";
import { StarRatingDisplay } from "../StarRating";
import { Row } from "./Row";
import { drawCover, LONG_TITLE, LONG_WORD } from "./samples";

const BROKEN = "data:image/png;base64,nothing";

export function Books() {
  return (
    <>
      <Row>
        <BookCover url={drawCover("#7A3B2E")} title="Emma" width={120} />
        <BookCover url={drawCover("#2E5E7A", 1)} title="A square cover" width={120} />
        <BookCover url={null} title={LONG_TITLE} author="Daniel Defoe" width={120} />
        <BookCover url={BROKEN} title={LONG_WORD} author="Anonymous" width={100} />
        <BookCover url={null} title="Villette" author="Charlotte Brontë" width={72} />
        <BookCover url={null} title="Villette" width={71} />
        <BookCover url={null} title="Villette" width={44} />
        <BookCover url={null} title="Villette" width={20} />
      </Row>
      <BookLine title="Emma" author="Jane Austen" coverUrl={drawCover("#7A3B2E")}>
        <StarRatingDisplay stars={4.5} size={14} />
      </BookLine>
      <BookLine
        title={LONG_TITLE}
        author="Daniel Defoe, and a great number of later hands"
        coverUrl={null}
        end={<IconButton icon={Ellipsis} label="Options" onPress={() => undefined} isPlain />}
      />
      <Row>
        <Avatar url={drawCover("#3F6B52", 1)} name="Ada" size={56} />
        <Avatar url={null} name="élodie" size={56} />
        <Avatar url={null} name="🦉 Owls" size={56} shape="rounded" />
        <Avatar url={BROKEN} name="Ben" size={40} />
        <Avatar url={null} name="" size={40} />
        <Avatar url={null} name="Chloe" size={28} />
      </Row>
    </>
  );
}
