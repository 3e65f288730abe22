const expo = require("eslint-config-expo/flat");

// Imports point downwards, from a part of src to those before it. Pages that bring other parts
// together stand in folders of their own, and come after what they bring together.
const ORDER = [
  ["backend", "ui", "navigation", "account", "safety", "crash"],
  ["library", "catalog", "clubs", "meetings", "contributions", "stats", "chat", "people", "notes"],
  ["catalog/scan", "catalog/add", "clubs/books", "picks", "rafts"],
  ["chat/new", "chat/info", "chat/send", "chat/inbox", "chat/conversation"],
  ["book", "discover", "transfer", "notifications", "rafts/page", "library/booksTab", "stats/page"],
  ["settings", "clubs/tab", "clubs/page", "clubs/settings", "shell", "app"],
].flat();

const layers = ORDER.map((part, place) => ({
  target: filesOf(part),
  from: ORDER.slice(place + 1)
    // What belongs to one part may use each other.
    .filter((later) => later.split("/")[0] !== part.split("/")[0])
    .flatMap(filesOf),
  message: `In src, ${part} comes before this: see ORDER in eslint.config.js.`,
})).filter(({ from }) => from.length > 0);

/** All below a part but for the folders that have a place of their own. */
function filesOf(part) {
  const apart = ORDER.filter((other) => other.startsWith(`${part}/`)).map((other) =>
    other.slice(part.length + 1),
  );
  return apart.length > 0
    ? [`./src/${part}/*.*`, `./src/${part}/!(${apart.join("|")})/**`]
    : [`./src/${part}/**`];
}

layers.push({
  target: "./src/crash/slipwake/**",
  from: "./src",
  except: ["./crash/slipwake"],
  message: "The crash library imports nothing of the app.",
});

const CLOCK = [
  "NewExpression[callee.name=Date][arguments.length=0]",
  "CallExpression[callee.object.name=Date][callee.property.name=now]",
  "CallExpression[callee.name=todayIsoDay]",
].join(", ");
/** In a component or hook, but not in what it runs later, such as a press. */
const CLOCK_WHILE_DRAWING = `:function[id.name=/^(use)?[A-Z]/] :matches(${CLOCK}):not(:function :function *)`;

module.exports = [
  { ignores: ["node_modules", "dist", ".local", ".expo", "android"] },
  ...expo,
  // Packages whose files the import rules can't parse.
  { settings: { "import/ignore": ["node_modules[\\\\/]+(@?react-native|@electric-sql)"] } },
  {
    files: ["**/*.{ts,tsx}"],
    languageOptions: { parserOptions: { projectService: true } },
    rules: {
      "@typescript-eslint/no-explicit-any": "error",
      "@typescript-eslint/no-floating-promises": "error",
      "@typescript-eslint/no-misused-promises": [
        "error",
        { checksVoidReturn: { attributes: false, properties: false } },
      ],
      "@typescript-eslint/no-non-null-assertion": "error",
      "@typescript-eslint/no-unused-vars": "error",
      "import/no-cycle": "error",
      "import/no-restricted-paths": ["error", { zones: layers }],
      "no-console": "error",
      "no-empty": ["error", { allowEmptyCatch: false }],
      "no-restricted-syntax": [
        "error",
        {
          selector: CLOCK_WHILE_DRAWING,
          message: "It would stay as it was first drawn: see useNow in src/ui/now.ts.",
        },
        {
          selector: "Literal[regex.pattern=/\\(\\?<[=!]/]",
          message: "Safari before 16.4 would refuse the whole app.",
        },
        {
          selector: "MemberExpression[property.name=/^(toSorted|groupBy|fromAsync)$/]",
          message: "Phones lack it.",
        },
      ],
    },
  },
  // Tests may prepare things by what stands above.
  { files: ["src/**/*.test.{ts,tsx}"], rules: { "import/no-restricted-paths": "off" } },
  {
    files: ["local/**", "supabase/**", "scripts/**", "e2e/**", "bench/**", "faults/**"],
    rules: { "no-console": "off" },
  },
];
