// Runs before the app. The host of a deployment may replace this file.
window._env_ = {};
