import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";

import { parse, type Font } from "opentype.js";

import type { Database } from "./database";

/** What a cover shows. `id` is the cover's own, so that two covers of one book differ. */
export interface CoverBook {
  id: string;
  title: string;
  authors: string[];
  genres: string[];
}

export async function findCoverBook(
  database: Pick<Database, "query">,
  coverId: string,
): Promise<CoverBook | undefined> {
  const { rows } = await database.query<CoverBook>(
    `select
      covers.id, card.title, card.authors,
      array(select genre_slug from public.work_genres where work_id = covers.work_id) as genres
    from public.covers
    cross join lateral private.work_card(covers.work_id) card
    where covers.id::text = $1`,
    [coverId],
  );
  return rows[0];
}

/** The sample data can't know where its covers will be served: this puts the address into a reply. */
export function locateCovers(reply: string, serverAddress: string): string {
  return reply.replaceAll("http://covers.invalid/", `${serverAddress}/local/covers/`);
}

interface Colours {
  ground: string;
  ink: string;
  /** Three tones for the drawing, from the quietest to the one that stands out. */
  tones: [string, string, string];
}

interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface Design {
  colours: Choices<Colours>;
  draw: (colours: Colours, roll: Roll) => string;
  title: Box;
  /** The baseline of the author's last line. */
  authorY: number;
  /** For texts that don't stand on the ground. */
  inks?: (colours: Colours) => { title: string; author: string };
}

type Choices<T> = readonly [T, ...T[]];

/** A number from 0 to below `count`, always the same for the same book and purpose. */
type Roll = (purpose: string, count: number) => number;

// Everything is drawn on a field of 200 by 300.
const TOP: Box = { x: 16, y: 20, width: 168, height: 112 };
const PAPER = "#F4ECDC";

const NIGHTS: Choices<Colours> = [
  { ground: "#22343C", ink: "#F4ECDC", tones: ["#2D444E", "#3B5763", "#EBB85A"] },
  { ground: "#4A2A2F", ink: "#F6E7D3", tones: ["#5B363B", "#71464B", "#EDBB66"] },
  { ground: "#2B2F4A", ink: "#F1EADC", tones: ["#383D5D", "#4A5075", "#F0C36B"] },
  { ground: "#33402F", ink: "#F3EDD9", tones: ["#41513B", "#54674C", "#EBC062"] },
  { ground: "#2C4A55", ink: "#F5EBD6", tones: ["#3B5E69", "#5C8288", "#F1C57C"] },
];

const DAYS: Choices<Colours> = [
  { ground: "#F0DFBF", ink: "#2E3F3A", tones: ["#B9BF93", "#7E9A78", "#DB7F4C"] },
  { ground: "#CFDFDD", ink: "#1F3A44", tones: ["#9DBDBB", "#5F8E90", "#F3EBD5"] },
  { ground: "#F1D3BE", ink: "#54302F", tones: ["#DBA488", "#B46F5B", "#FBF0DC"] },
  { ground: "#DDD6E4", ink: "#3A3150", tones: ["#B3A8C6", "#7F739E", "#F5C98B"] },
];

const CLOTHS: Choices<Colours> = [
  { ground: "#7A3B35", ink: PAPER, tones: ["#8C4B43", "#A5655A", "#E3B98C"] },
  { ground: "#2F5157", ink: PAPER, tones: ["#3D636A", "#56808A", "#D9C28F"] },
  { ground: "#56623F", ink: PAPER, tones: ["#67744E", "#838F68", "#E6D5A4"] },
  { ground: "#96651F", ink: PAPER, tones: ["#A67731", "#BE9350", "#F6E3B6"] },
  { ground: "#4A3B5C", ink: PAPER, tones: ["#5B4A70", "#76658C", "#DDC3A6"] },
  { ground: "#3B4F73", ink: PAPER, tones: ["#4B6188", "#667DA5", "#E5D1A8"] },
];

const hills: Design = {
  colours: DAYS,
  title: TOP,
  authorY: 286,
  inks: ({ ink }) => ({ title: ink, author: PAPER }),
  draw: ({ tones, ink }, roll) => {
    const sun = circle(50 + roll("sun", 100), 176, 26, tones[2]);
    const hill = (color: string, top: number, bend: number) =>
      area(color, `M0 ${top + bend}Q50 ${top - bend} 100 ${top}T200 ${top - bend}V300H0Z`);
    const bend = 14 - roll("bend", 2) * 28;
    return sun + hill(tones[0], 190, bend) + hill(tones[1], 216, -bend) + hill(ink, 250, bend / 2);
  },
};

const windows: Design = {
  colours: NIGHTS,
  title: TOP,
  authorY: 284,
  draw: ({ tones }, roll) => {
    const lit = roll("lit", 12);
    return times(12, (index) => {
      const x = 28 + (index % 4) * 39;
      const y = 146 + Math.floor(index / 4) * 39;
      return area(
        index === lit ? tones[2] : tones[0],
        `M${x} ${y + 30}v-18a13.5 12 0 0 1 27 0v18z`,
      );
    });
  },
};

const orbits: Design = {
  colours: [...NIGHTS, ...DAYS],
  title: TOP,
  authorY: 284,
  draw: ({ tones }, roll) => {
    const x = 40 + roll("centre", 121);
    const y = 208;
    const rings = times(4, (ring) => {
      const width = 30 + ring * 21;
      const height = width * 0.45;
      const angle = (roll(`planet ${ring}`, 360) * Math.PI) / 180;
      return (
        line(tones[1], `M${x - width} ${y}a${width} ${height} 0 1 1 0 0.01`) +
        circle(
          x + width * Math.cos(angle),
          y + height * Math.sin(angle),
          3 + roll(`size ${ring}`, 5),
          tones[1],
        )
      );
    });
    return rings + circle(x, y, 16, tones[2]);
  },
};

const waves: Design = {
  colours: [...DAYS, ...NIGHTS],
  title: TOP,
  authorY: 284,
  draw: ({ tones, ground }, roll) => {
    const sun = circle(60 + roll("sun", 80), 176, 30, tones[2]);
    const row = (index: number) =>
      times(6, (column) => {
        const x = column * 40 - (index % 2) * 20;
        const y = 196 + index * 14;
        return [20, 18, 12, 7]
          .map((radius, ring) => circle(x, y, radius, ring % 2 ? tones[1] : ground))
          .join("");
      });
    return sun + times(5, row) + area(ground, "M0 262H200V300H0Z");
  },
};

const branch: Design = {
  colours: [...DAYS, ...CLOTHS],
  title: TOP,
  authorY: 284,
  draw: ({ tones }, roll) => {
    const side = roll("side", 2) * 2 - 1;
    const leaves = times(9, (index) => {
      const x = 100 + side * (index - 4) * 17;
      const y = 214 - Math.sin((index / 8) * Math.PI) * 26;
      const turn = side * (index % 2 ? 55 : -125) + side * (index - 4) * 6;
      const color = index % 4 === roll("bud", 4) ? tones[2] : tones[1];
      return area(
        color,
        "M0 0Q16 -13 36 0Q16 13 0 0Z",
        `translate(${x} ${y.toFixed(1)}) rotate(${turn})`,
      );
    });
    return line(tones[1], "M22 218Q100 156 178 218", 2) + leaves;
  },
};

const TILE_SHAPES: Choices<string> = [
  "M0 0H67A67 67 0 0 1 0 67Z",
  "M0 33.5A33.5 33.5 0 0 1 67 33.5Z",
  "M0 0L67 67H0Z",
  "M33.5 0A33.5 33.5 0 0 1 33.5 67A33.5 33.5 0 0 1 33.5 0Z",
];

const tiles: Design = {
  colours: DAYS,
  title: { x: 16, y: 148, width: 168, height: 96 },
  authorY: 284,
  draw: ({ tones }, roll) =>
    times(6, (index) => {
      const x = (index % 3) * 67;
      const y = Math.floor(index / 3) * 67;
      const turn = roll(`turn ${index}`, 4) * 90;
      return area(
        choose(tones, roll, `colour ${index}`),
        choose(TILE_SHAPES, roll, `shape ${index}`),
        `translate(${x} ${y}) rotate(${turn} 33.5 33.5)`,
      );
    }),
};

const MOTIFS: Choices<string> = [
  "M0 -6L4 0L0 6L-4 0Z",
  "M-5 0Q0 -8 5 0Q0 8 -5 0Z",
  "M-3 -3H3V3H-3Z",
];

const label: Design = {
  colours: CLOTHS,
  title: { x: 38, y: 66, width: 124, height: 92 },
  authorY: 184,
  inks: ({ ground }) => ({ title: ground, author: ground }),
  draw: ({ tones, ground }, roll) => {
    const motif = choose(MOTIFS, roll, "motif");
    const pattern = times(9 * 16, (index) => {
      const row = Math.floor(index / 9);
      const x = (index % 9) * 25 + (row % 2) * 12.5;
      return area(tones[1], motif, `translate(${x} ${row * 20})`);
    });
    return pattern + area(PAPER, "M26 50H174V204H26Z") + line(ground, "M31 55H169V199H31Z");
  },
};

const frame: Design = {
  colours: CLOTHS,
  title: { x: 30, y: 44, width: 140, height: 120 },
  authorY: 268,
  draw: ({ tones }, roll) => {
    const petals = 6 + roll("petals", 3) * 2;
    const flower = times(petals, (index) =>
      area(
        tones[2],
        "M0 -6Q7 -16 0 -28Q-7 -16 0 -6Z",
        `translate(100 206) rotate(${(index * 360) / petals})`,
      ),
    );
    return line(tones[2], "M12 12H188V288H12Z", 2) + line(tones[2], "M17 17H183V283H17Z") + flower;
  },
};

// The first of these that a book has decides. The others, mostly classics, get a label or a frame.
const designsByGenre: [string, Design][] = [
  ["science_fiction", orbits],
  ["science", orbits],
  ["mystery", windows],
  ["thriller", windows],
  ["horror", windows],
  ["true_crime", windows],
  ["childrens", hills],
  ["fantasy", hills],
  ["poetry", branch],
  ["romance", branch],
  ["historical_fiction", waves],
  ["young_adult", waves],
  ["humor", tiles],
  ["comics", tiles],
  ["manga", tiles],
  ["self_help", tiles],
];

/** Draws a book's cover as an SVG picture. The same book always gets the same one. */
export function drawCover(book: CoverBook): string {
  const roll: Roll = (purpose, count) =>
    createHash("md5").update(`${book.id} ${purpose}`).digest().readUInt32BE() % count;
  const [, design] = designsByGenre.find(([genre]) => book.genres.includes(genre)) ?? [
    "",
    choose([label, frame], roll, "design"),
  ];
  const colours = choose(design.colours, roll, "colours");
  const inks = design.inks?.(colours) ?? { title: colours.ink, author: colours.ink };

  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 300" width="400" height="600">',
    area(colours.ground, "M0 0H200V300H0Z"),
    design.draw(colours, roll),
    drawTitle(book.title, design.title, inks.title),
    drawAuthors(book.authors, design.authorY, design.title.width, inks.author),
    "</svg>",
  ].join("");
}

const LINE_HEIGHT = 1.1;

/** As large as the box allows, in the middle of it. */
function drawTitle(title: string, box: Box, color: string): string {
  const font = openFont("@expo-google-fonts/fraunces/600SemiBold/Fraunces_600SemiBold.ttf");
  for (let size = 34; ; size -= 1) {
    const lines = breakLines(font, title, size, box.width);
    const height = lines.length * size * LINE_HEIGHT;
    const fits =
      height <= box.height && lines.every((line) => widthOf(font, line, size) <= box.width);
    if (fits || size === 8) {
      const top = box.y + (box.height - height) / 2 + size * 0.9;
      return drawLines(font, lines, size, top, color);
    }
  }
}

function drawAuthors(authors: string[], lastY: number, width: number, color: string): string {
  const font = openFont(
    "@expo-google-fonts/instrument-sans/600SemiBold/InstrumentSans_600SemiBold.ttf",
  );
  const lines = authors.slice(0, 2);
  const widest = Math.max(...lines.map((line) => widthOf(font, line, 1)), 1);
  const size = Math.min(15, width / widest);
  return drawLines(font, lines, size, lastY - (lines.length - 1) * size * LINE_HEIGHT, color);
}

/** Outlines instead of text: a picture inside a page can't use the page's fonts. */
function drawLines(
  font: Font,
  lines: string[],
  size: number,
  firstY: number,
  color: string,
): string {
  const outlines = lines.map((line, index) => {
    const x = 100 - widthOf(font, line, size) / 2;
    return font.getPath(line, x, firstY + index * size * LINE_HEIGHT, size).toPathData(1);
  });
  return area(color, outlines.join(""));
}

/** Breaks the text into as few lines as the width allows, all of about the same length. */
function breakLines(font: Font, text: string, size: number, width: number): string[] {
  const fill = (limit: number) => {
    const lines: string[] = [];
    for (const word of text.split(" ")) {
      const last = lines.at(-1);
      if (last !== undefined && widthOf(font, `${last} ${word}`, size) <= limit) {
        lines[lines.length - 1] = `${last} ${word}`;
      } else {
        lines.push(word);
      }
    }
    return lines;
  };

  let lines = fill(width);
  for (let limit = width - 4; limit > width / 3; limit -= 4) {
    const narrower = fill(limit);
    if (narrower.length > lines.length) break;
    lines = narrower;
  }
  return lines;
}

function widthOf(font: Font, text: string, size: number): number {
  return font.getAdvanceWidth(text, size);
}

const fonts = new Map<string, Font>();

function openFont(file: string): Font {
  let font = fonts.get(file);
  if (!font) {
    font = parse(new Uint8Array(readFileSync(require.resolve(file))).buffer);
    fonts.set(file, font);
  }
  return font;
}

function choose<T>(choices: Choices<T>, roll: Roll, purpose: string): T {
  return choices[roll(purpose, choices.length)] ?? choices[0];
}

function area(color: string, path: string, transform = ""): string {
  return `<path fill="${color}" transform="${transform}" d="${path}"/>`;
}

function line(color: string, path: string, width = 1): string {
  return `<path fill="none" stroke="${color}" stroke-width="${width}" d="${path}"/>`;
}

function circle(x: number, y: number, radius: number, color: string): string {
  return `<circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${radius}" fill="${color}"/>`;
}

function times(count: number, draw: (index: number) => string): string {
  return Array.from({ length: count }, (_, index) => draw(index)).join("");
}
