module.exports = {
  preset: "jest-expo",
  // Each worker may have a backend of its own beside it.
  maxWorkers: "50%",
  globalSetup: "<rootDir>/local/testing/ports.js",
  setupFiles: ["<rootDir>/local/testing/setup.js", "<rootDir>/local/testing/device.ts"],
  moduleNameMapper: {
    "^@/(.*)$": "<rootDir>/src/$1",
    // The build for phones, which the preset asks for, is one that Jest can't read.
    "^lucide-react-native/icons/(.*)$":
      "<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js",
  },
  testPathIgnorePatterns: ["/node_modules/", "<rootDir>/e2e/", "<rootDir>/dist/"],
};
