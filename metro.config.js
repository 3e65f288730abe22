const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// A build writes these settings into the code, and Metro would take that code for the next build.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
config.cacheVersion = JSON.stringify([settings.sort(), require("./app.json")]);

// Modules run when they are first used, which brings the first page sooner. Those that must run before it
// stand on top of `RootLayout`.
config.transformer.getTransformOptions = async (_entries, { dev }) => ({
  transform: { experimentalImportSupport: true, inlineRequires: !dev },
});

// Other packages bring these along and do without them where the app has none.
const { exclude } = require("./package.json").expo.autolinking;
config.resolver.resolveRequest = (context, name, platform) =>
  exclude.includes(name) ? { type: "empty" } : context.resolveRequest(context, name, platform);

module.exports = config;
