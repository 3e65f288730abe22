const expo = require("eslint-config-expo/flat");

// Imports point downwards: backend <- ui <- the subsystems <- routes.
const layers = [
  {
    target: "./src/backend/**",
    from: "./src/!(backend)/**",
    message: "backend imports nothing else of the app.",
  },
  {
    target: "./src/ui/**",
    from: "./src/!(backend|ui)/**",
    message: "ui imports only ui and backend.",
  },
  {
    target: "./src/crash/slipwake/**",
    from: "./src",
    except: ["./crash/slipwake"],
    message: "The crash library imports nothing of the app.",
  },
  {
    target: "./src/!(app)/**",
    from: "./src/app",
    message: "Nothing imports a route.",
  },
];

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
    },
  },
  {
    files: ["local/**", "supabase/**", "scripts/**", "e2e/**", "bench/**", "faults/**"],
    rules: { "no-console": "off" },
  },
];
