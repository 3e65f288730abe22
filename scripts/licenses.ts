import { existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";

const projectFolder = join(__dirname, "..");
export const LICENSES_FILE = join(projectFolder, "src/settings/acknowledgements/licenses.ts");

/** What only builds the app, or serves it to a developer: nothing of it reaches a reader. */
const BUILD_TOOLS = [
  /^@types\//,
  /^@babel\/(?!runtime$)/,
  /^(babel|hermes)-/,
  /^metro(?!-runtime$)/,
  /^@expo\/(cli|config|config-plugins|fingerprint|image-utils|local-build-cache-provider)$/,
  /^@expo\/(env|metro|metro-config|plist|schema-utils)$/,
  /^@react-native\/(codegen|community-cli-plugin|gradle-plugin)$/,
  /^(expo-modules-autolinking|react-devtools-core|react-refresh|xml2js|yargs)$/,
];

const LICENSE_FILE = /^(licen[cs]e|copying|notice)/i;
const FONT_LICENSE_FILE = "LICENSE_FONT";

interface Package {
  name: string;
  license: string;
  author?: string | { name: string };
  repository?: string | { url: string };
  dependencies?: Record<string, string>;
  folder: string;
}

/** Every package whose code goes along with the app: its dependencies, theirs, and so on. */
function listPackages(): Package[] {
  const found = new Map<string, Package>();
  const follow = (parent: Package) => {
    for (const name of Object.keys(parent.dependencies ?? {})) {
      const folder = findPackage(name, parent.folder);
      if (!folder || found.has(folder) || BUILD_TOOLS.some((tool) => tool.test(name))) continue;
      const one = readPackage(folder);
      found.set(folder, one);
      follow(one);
    }
  };
  follow(readPackage(projectFolder));
  return [...found.values()].sort((one, other) => (one.name < other.name ? -1 : 1));
}

function readPackage(folder: string): Package {
  const contents = JSON.parse(readFileSync(join(folder, "package.json"), "utf8")) as Package;
  return { ...contents, folder };
}

/** Where `name` is installed for whoever asks for it in `folder`; null for what other systems need. */
function findPackage(name: string, folder: string): string | null {
  const candidate = join(folder, "node_modules", name);
  if (existsSync(join(candidate, "package.json"))) return candidate;
  return folder === projectFolder ? null : findPackage(name, dirname(folder));
}

/** The licences that came with a package, word for word. */
function readLicenses({ folder }: Package): string[] {
  return readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isFile() && LICENSE_FILE.test(entry.name))
    .map((entry) => fillLines(readText(join(folder, entry.name))));
}

const readText = (file: string) => readFileSync(file, "utf8").replaceAll("\r\n", "\n").trim();

function fillLines(text: string): string {
  return text
    .split(/\n(?:[ \t]*\n)+/)
    .map(unwrap)
    .join("\n\n");
}

/** Sentences that were broken at the width of a page fill that of a phone instead. */
function unwrap(paragraph: string): string {
  const isBroken = paragraph
    .split("\n")
    .every((line, index, lines) => line.length > 50 || index === lines.length - 1);
  return isBroken ? paragraph.replace(/\s*\n\s*/g, " ") : paragraph;
}

function repositoryOf({ repository }: Package): string | undefined {
  const address = typeof repository === "object" ? repository.url : repository;
  return address?.replace(/^.*github\.com[/:]|\.git$/g, "");
}

/** Many packages come without the text of their licence. */
function findLicenses(one: Package, packages: Package[]): string[] {
  const own = readLicenses(one);
  if (own.length > 0) return own;
  const repository = repositoryOf(one);
  const siblings = packages.filter((other) => repository && repositoryOf(other) === repository);
  const [shared] = siblings.flatMap(readLicenses);
  if (shared) return [shared];

  const [example] = packages.filter(({ license }) => license === one.license).flatMap(readLicenses);
  if (!example) throw new Error(`There is no text for the licence of ${one.name}.`);
  const author = typeof one.author === "object" ? one.author.name : one.author;
  return [`${author ?? one.name}\n\n${example.replace(/^(.*\n)*copyright [(©\d].*\n+/i, "")}`];
}

function describeLibraries(packages: Package[]): string {
  const names = new Map<string, Set<string>>();
  for (const one of packages) {
    for (const text of findLicenses(one, packages)) {
      if (text.includes("SIL OPEN FONT LICENSE")) continue; // The fonts have notices of their own.
      names.set(text, (names.get(text) ?? new Set()).add(one.name));
    }
  }
  return describeList(Array.from(names, ([text, of]) => ({ name: [...of].join(", "), text })));
}

/** Most licences are the same few sentences: each that comes back is written once, and named from then on. */
function shareSentences(code: string): string {
  const paragraphs = code
    .split(/\n\n|`/)
    .filter((text) => text.length > 100 && !text.endsWith("\\"));
  const shared = [...new Set(paragraphs.filter((text, place) => paragraphs.indexOf(text) < place))];
  const constants = shared.map((text, index) => `const TEXT_${index} = \`${text}\`;\n`).join("");
  return (
    `${constants}\n` +
    shared.reduce((rest, text, index) => rest.replaceAll(text, () => `\${TEXT_${index}}`), code)
  );
}

/** The fonts that the app itself chose, and the one licence that they share. */
function readFonts(packages: Package[]) {
  const own = readPackage(projectFolder).dependencies ?? {};
  const fonts = packages
    .filter(({ name, folder }) => name in own && existsSync(join(folder, FONT_LICENSE_FILE)))
    .map(({ folder }) => {
      const { family } = JSON.parse(readText(join(folder, "metadata.json"))) as { family: string };
      const [copyright = "", ...license] = readText(join(folder, FONT_LICENSE_FILE)).split("\n");
      // The older files give its address without encryption, and differ in nothing else.
      const text = license.join("\n").trim().replace("http:", "https:");
      return { family, copyright, license: text };
    });
  const [license, ...others] = new Set(fonts.map((font) => font.license));
  if (!license || others.length > 0) throw new Error("The fonts don't share one licence.");
  return { license, notices: fonts.map(({ family, copyright }) => ({ family, copyright })) };
}

function describeList(items: Record<string, string>[]): string {
  const describeItem = (item: Record<string, string>) =>
    Object.entries(item).map(([key, text]) => `    ${key}: ${quote(text)},\n`);
  return `[\n${items.map((item) => `  {\n${describeItem(item).join("")}  },\n`).join("")}]`;
}

const quote = (text: string) => `\`${text.replace(/[\\`]|\$\{/g, "\\$&")}\``;

/** The notices that the installed libraries and fonts ask for, as the app shows them. */
export function describeLicenses(): string {
  const packages = listPackages();
  const fonts = readFonts(packages);
  return `// Written from the installed packages by \`npm run licenses:write\`: don't edit.
export const FONT_NOTICES = ${describeList(fonts.notices)};

export const OPEN_FONT_LICENSE = ${quote(fonts.license)};

${shareSentences(`/** Packages under the same text stand together. */
export const LIBRARY_NOTICES = ${describeLibraries(packages)};`)}
`;
}
