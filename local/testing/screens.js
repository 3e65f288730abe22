const { configure } = require("@testing-library/react-native");

// What a screen shows comes from a real backend, which takes longer on a busy machine.
configure({ asyncUtilTimeout: 10_000 });
