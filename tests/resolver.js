const reactNative = require('@react-native/jest-preset/jest/resolver')
const reanimated = require('react-native-reanimated/jest/resolver')

// Reanimated's JavaScript build first, then React Native's own rule.
module.exports = (request, options) =>
  reactNative(request, {
    ...options,
    defaultResolver: (path, inner) => reanimated(path, { ...inner, defaultResolver: options.defaultResolver }),
  })
