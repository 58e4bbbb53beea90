/**
 * Makes the generated iOS project fetch its push token from Firebase. The Xcode project gets the
 * Swift package, Info.plist turns off Firebase's automatic parts, and three insertions into the
 * AppDelegate add the imports, the configuration at launch and the exchange of tokens. These
 * depend on each other: the inserted Swift compiles only with the linked products, and the
 * exchange needs Firebase configured first.
 */
const { withAppDelegate, withInfoPlist, withXcodeProject } = require('expo/config-plugins')

const replaced = require('./replaced')

const PACKAGE = { name: 'firebase-ios-sdk', address: 'https://github.com/firebase/firebase-ios-sdk', since: '12.19.0' }
const PRODUCTS = ['FirebaseCore', 'FirebaseMessaging']

const IMPORTS = `import FirebaseCore
import FirebaseMessaging
internal import ExpoNotifications
`

const START = `
    FirebaseApp.configure()`

/**
 * As Firebase's proxy is turned off, Apple's token must be handed over here before a token is
 * requested. The mark "isPushTokenGivenUp" is removed only after a token has arrived, so a failed
 * request leaves it for the next registration.
 */
const EXCHANGE = `
  /// The server sends to tokens of Firebase: whoever asks for the device's token gets that one in place of Apple's.
  public override func application(
    _ application: UIApplication,
    didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data
  ) {
    let messaging = Messaging.messaging()
    messaging.apnsToken = deviceToken
    Task {
      do {
        // Somebody has signed out since. Firebase may know by then that their token leads nowhere, and would keep it.
        if UserDefaults.standard.bool(forKey: "isPushTokenGivenUp") {
          try? await messaging.deleteToken()
        }
        let token = try await messaging.token()
        UserDefaults.standard.removeObject(forKey: "isPushTokenGivenUp")
        NotificationCenterManager.shared.didRegister(token)
      } catch {
        NotificationCenterManager.shared.didFailRegistration(error)
      }
    }
  }
`

/**
 * Starts the list when the project has none yet, as a template without Swift packages has no
 * "packageReferences".
 */
const enter = (owner, list, entry) => (owner[list] = [...(owner[list] ?? []), entry])

/** Links the products of a Swift package to the app, as Xcode's "Add Package Dependencies" does. */
function linkPackage(project) {
  const { objects } = project.hash.project
  const add = (type, comment, fields) => {
    // Xcode's project file refers to objects by id, and the entry ending in "_comment" holds the
    // readable name written beside that id.
    const id = project.generateUuid()
    objects[type] = { ...objects[type], [id]: { isa: type, ...fields }, [`${id}_comment`]: comment }
    return { value: id, comment }
  }

  // The address carries quotes of its own because the project writer puts strings out as they are.
  // "upToNextMajorVersion" from 12.19.0 accepts 12.20.0, but not 13.0.0.
  const source = add('XCRemoteSwiftPackageReference', `XCRemoteSwiftPackageReference "${PACKAGE.name}"`, {
    repositoryURL: `"${PACKAGE.address}"`,
    requirement: { kind: 'upToNextMajorVersion', minimumVersion: PACKAGE.since },
  })
  enter(project.getFirstProject().firstProject, 'packageReferences', source)
  const { firstTarget, uuid } = project.getFirstTarget()
  for (const productName of PRODUCTS) {
    const product = add('XCSwiftPackageProductDependency', productName, {
      package: source.value,
      package_comment: source.comment,
      productName,
    })
    enter(firstTarget, 'packageProductDependencies', product)
    // The dependency alone doesn't link the product: a build file must also stand in the
    // frameworks phase of the same target.
    const file = add('PBXBuildFile', `${productName} in Frameworks`, {
      productRef: product.value,
      productRef_comment: productName,
    })
    enter(project.pbxFrameworksBuildPhaseObj(uuid), 'files', file)
  }
}

/**
 * Gives iPhones a token of Firebase. Firebase stays out of everything else: it asks for no token by itself, and leaves
 * messages to expo-notifications.
 */
module.exports = (config) => {
  const withPackage = withXcodeProject(config, (mod) => {
    linkPackage(mod.modResults)
    return mod
  })
  const withSettings = withInfoPlist(withPackage, (mod) => {
    Object.assign(mod.modResults, { FirebaseAppDelegateProxyEnabled: false, FirebaseMessagingAutoInitEnabled: false })
    return mod
  })
  return withAppDelegate(
    withAppDelegate(
      withAppDelegate(withSettings, replaced(/(?=internal import Expo\n)/, IMPORTS)),
      replaced(/(?<=didFinishLaunchingWithOptions launchOptions: .*\n {2}\) -> Bool \{)/, START),
    ),
    replaced(/(?<=didFinishLaunchingWithOptions: launchOptions\)\n {2}\}\n)/, EXCHANGE),
  )
}
