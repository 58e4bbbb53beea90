const preset = require('jest-expo/jest-preset')

module.exports = {
  preset: 'jest-expo',
  resolver: './tests/resolver.js',
  testEnvironment: './tests/phoneEnvironment.js',
  // Else Jest takes apart what a test has left in its globals, and whatever MobX still does then fails the next test.
  testEnvironmentOptions: { globalsCleanup: 'off' },
  moduleNameMapper: {
    installUIRuntimeBindings$: '<rootDir>/tests/empty.js',
    // Tests run on the doubles of every device facility.
    '^@/platform/([a-z-]+)$': '<rootDir>/src/platform/$1/double',
  },
  setupFiles: ['./src/app/builtIns.ts', './tests/setup.ts'],
  setupFilesAfterEnv: ['./tests/endTimers.ts'],
  testMatch: ['<rootDir>/{src,engine,site,tests/simulation}/**/*.test.{ts,tsx}'],
  // Many packages ship ES modules only, so all of them are transformed (and cached).
  transformIgnorePatterns: preset.transformIgnorePatterns.slice(1),
  // On a busy machine, or the first time on any, a test of the whole app takes longer than Jest's 5 seconds.
  testTimeout: 30_000,
  // Nor is a worker's gigabyte freed in half a second. What is left open still gets told.
  workerGracefulExitTimeout: 10_000,
}
