module.exports = {
  preset: "jest-expo",
  globalSetup: "<rootDir>/local/testing/ports.js",
  setupFiles: ["<rootDir>/local/testing/setup.js", "<rootDir>/local/testing/device.ts"],
  moduleNameMapper: { "^@/(.*)$": "<rootDir>/src/$1" },
  testPathIgnorePatterns: ["/node_modules/", "<rootDir>/e2e/", "<rootDir>/dist/"],
};
