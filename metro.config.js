const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// A build writes these settings into the code, and Metro would take that code for the next build.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
config.cacheVersion = JSON.stringify([settings.sort(), require("./app.json")]);

// Modules run when they are first used, which brings the first page of the web app sooner.
config.transformer.getTransformOptions = async (_entries, { dev, platform }) => ({
  transform: { experimentalImportSupport: true, inlineRequires: platform === "web" && !dev },
});

module.exports = config;
