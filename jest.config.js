const expo = require("jest-expo/jest-preset");

const SCRIPTS = "\\.[jt]sx?$";
const [transformer, options] = expo.transform[SCRIPTS];

module.exports = {
  preset: "jest-expo",
  // The preset takes an iPhone's files; the app is made for Android.
  haste: { ...expo.haste, defaultPlatform: "android", platforms: ["android", "native"] },
  transform: {
    ...expo.transform,
    [SCRIPTS]: [transformer, { ...options, caller: { ...options.caller, platform: "android" } }],
  },
  // Tests ask a real backend, which may have to begin anew first.
  testTimeout: 20_000,
  // Each worker may have a backend of its own beside it.
  maxWorkers: "50%",
  globalSetup: "<rootDir>/local/testing/prepare.js",
  setupFiles: ["<rootDir>/local/testing/setup.js", "<rootDir>/local/testing/device.ts"],
  setupFilesAfterEnv: ["<rootDir>/local/testing/screens.js"],
  moduleNameMapper: {
    "^@/(.*)$": "<rootDir>/src/$1",
    // The build for phones, which the preset asks for, is one that Jest can't read.
    "^lucide-react-native/icons/(.*)$":
      "<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js",
  },
  testPathIgnorePatterns: ["/node_modules/", "<rootDir>/e2e/", "<rootDir>/dist/"],
};
