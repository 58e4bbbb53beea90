const { withXcodeProject } = require('expo/config-plugins')

const FORBID =
  '[ "$CONFIGURATION" = Debug ] || plutil -replace NSAppTransportSecurity.NSAllowsLocalNetworking -bool NO "$TARGET_BUILD_DIR/$INFOPLIST_PATH"'

/** Only a debug build talks to a computer nearby without encryption: the one that it gets its script from. */
module.exports = (config) =>
  withXcodeProject(config, (mod) => {
    const project = mod.modResults
    project.addBuildPhase([], 'PBXShellScriptBuildPhase', 'Forbid the local network', project.getFirstTarget().uuid, {
      inputPaths: ['"$(TARGET_BUILD_DIR)/$(INFOPLIST_PATH)"'],
      shellPath: '/bin/sh',
      shellScript: FORBID,
    })
    return mod
  })
