import { cpSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { edit } from './edit.mjs'
import { render } from './pictures.mjs'

const PICTURES = 'APP需要访问您的相机或相册，以便提供更换头像、上传投诉图片、扫码等服务，不授权不影响您使用APP'

/** The reasons that an iPhone shows when it asks the visitor for a permission. */
const reasons = {
  NSLocationWhenInUseUsageDescription: '应用需要访问您的位置信息，以便提供景区导游导览服务，不授权不影响您使用APP',
  NSCameraUsageDescription: PICTURES,
  NSPhotoLibraryUsageDescription: PICTURES,
  NSPhotoLibraryAddUsageDescription: 'APP需要访问您的相册，以便保存海报等图片，不授权不影响您使用APP',
  NSMicrophoneUsageDescription: 'APP需要使用麦克风，以便拍摄带声音的视频，不授权不影响您使用APP',
}

const wechatLinks = (id) => `	<key>LSApplicationQueriesSchemes</key>
	<array>
		<string>weixin</string>
		<string>weixinULAPI</string>
		<string>weixinURLParamsAPI</string>
	</array>
	<key>CFBundleURLTypes</key>
	<array>
		<dict>
			<key>CFBundleTypeRole</key>
			<string>Editor</string>
			<key>CFBundleURLName</key>
			<string>weixin</string>
			<key>CFBundleURLSchemes</key>
			<array>
				<string>${id}</string>
			</array>
		</dict>
	</array>
`

/**
 * Lets a swipe from the edge go back a page, as everywhere on an iPhone. Also restricts calls to the phone to the main
 * frame: Capacitor accepts them from every frame, even from an unknown web page. The old handler is removed because a
 * second one of the same name crashes the app.
 */
const viewController = `class AppViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        webView?.allowsBackForwardNavigationGestures = true

        guard let webView, let handler = webView.navigationDelegate as? WKScriptMessageHandler else { return }
        let controller = webView.configuration.userContentController
        controller.removeScriptMessageHandler(forName: "bridge")
        controller.add(MainFrameHandler(handler), name: "bridge")
    }
}

class MainFrameHandler: NSObject, WKScriptMessageHandler {
    private let handler: WKScriptMessageHandler

    init(_ handler: WKScriptMessageHandler) {
        self.handler = handler
    }

    func userContentController(_ controller: WKUserContentController, didReceive message: WKScriptMessage) {
        guard message.frameInfo.isMainFrame else { return }
        handler.userContentController(controller, didReceive: message)
    }
}

class SceneDelegate`

/**
 * After a sign-in or a shared card the messaging platform returns to the app by a link. Its plugin waits for a
 * notification of this name, which Capacitor never sends.
 */
const platformAnswers = `        SceneDelegateProxy.shared.scene(scene, continue: userActivity)
        NotificationCenter.default.post(
            name: Notification.Name("capacitorContinueUserActivity"),
            object: ["userActivity": userActivity]
        )`

/**
 * The plugin requests every sign-in in the way that is meant for phones without the platform's app. If the phone then
 * switches to that app, the plugin takes this for a refusal. The project gets a copy of the plugin that sends the
 * request to the app.
 */
function mendSignIn(app) {
  const name = 'capacitor-wechat'
  const copy = join(app.folder, 'App', name)
  cpSync(join(app.modules, '@capgo', name), copy, { recursive: true })
  edit(join(copy, 'ios/Sources/CapacitorWechatPlugin/CapacitorWechat+Operations.swift'), [
    ['WXApi.sendAuthReq(req, viewController: presenter, delegate: self) {', 'WXApi.send(req) {'],
  ])
  edit(join(app.folder, 'App/CapApp-SPM/Package.swift'), [
    [`path: "../../../../node_modules/@capgo/${name}"`, `path: "../${name}"`],
  ])
}

/** Why plugins read file timestamps and the app's stored data. The store rejects apps that don't say. */
const usedInterfaces = { FileTimestamp: 'C617.1', UserDefaults: 'CA92.1' }
const privacyManifest = plist(`	<key>NSPrivacyAccessedAPITypes</key>
	<array>
${Object.entries(usedInterfaces)
  .map(
    ([category, reason]) => `		<dict>
			<key>NSPrivacyAccessedAPIType</key>
			<string>NSPrivacyAccessedAPICategory${category}</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>
			<array>
				<string>${reason}</string>
			</array>
		</dict>
`,
  )
  .join('')}	</array>
`)

function plist(content) {
  return `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
${content}</dict>
</plist>
`
}

const pushAnswers = `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`

export async function finishIos(app) {
  if (app.wechatId && !app.universalLink) throw new Error('PHONE_UNIVERSAL_LINK is missing: without it the app crashes')
  const folder = join(app.folder, 'App/App')
  const texts = Object.entries(reasons).map(([key, text]) => `	<key>${key}</key>\n	<string>${text}</string>\n`)
  edit(join(folder, 'Info.plist'), [
    [
      '<key>CFBundleDevelopmentRegion</key>\n	<string>en</string>',
      '<key>CFBundleDevelopmentRegion</key>\n	<string>zh_CN</string>',
    ],
    // The app runs in portrait only.
    [
      '		<string>UIInterfaceOrientationLandscapeLeft</string>\n		<string>UIInterfaceOrientationLandscapeRight</string>\n',
      '',
    ],
    [
      '	<key>UIViewControllerBasedStatusBarAppearance</key>',
      `	<key>UIUserInterfaceStyle</key>
	<string>Light</string>
${texts.join('')}${app.wechatId ? wechatLinks(app.wechatId) : ''}	<key>UIViewControllerBasedStatusBarAppearance</key>`,
    ],
  ])
  edit(join(folder, 'SceneDelegate.swift'), [
    ['import Capacitor\n', 'import Capacitor\nimport WebKit\n'],
    ['class SceneDelegate', viewController],
    ['= CAPBridgeViewController()', '= AppViewController()'],
    ['        SceneDelegateProxy.shared.scene(scene, continue: userActivity)', platformAnswers],
  ])
  mendSignIn(app)
  if (app.push)
    edit(join(folder, 'AppDelegate.swift'), [
      ['\n    func applicationWillResignActive', `${pushAnswers}\n    func applicationWillResignActive`],
    ])

  const rights = [
    // Xcode makes it "production" when it signs for the store.
    app.push && '	<key>aps-environment</key>\n	<string>development</string>\n',
    app.universalLink &&
      `	<key>com.apple.developer.associated-domains</key>
	<array>
		<string>applinks:${new URL(app.universalLink).host}</string>
	</array>
`,
  ].filter(Boolean)
  if (rights.length) {
    writeFileSync(join(folder, 'App.entitlements'), plist(rights.join('')))
  }
  writeFileSync(join(folder, 'PrivacyInfo.xcprivacy'), privacyManifest)
  const target = `CODE_SIGN_STYLE = Automatic;${rights.length ? '\n				CODE_SIGN_ENTITLEMENTS = App/App.entitlements;' : ''}`
  const project = join(app.folder, 'App/App.xcodeproj/project.pbxproj')
  // Files that the project doesn't list aren't packaged.
  edit(project, [
    [
      '/* End PBXBuildFile section */',
      '		7A1C0DE0000000000000000B /* PrivacyInfo.xcprivacy in Resources */ = {isa = PBXBuildFile; fileRef = 7A1C0DE0000000000000000A /* PrivacyInfo.xcprivacy */; };\n/* End PBXBuildFile section */',
    ],
    [
      '/* End PBXFileReference section */',
      '		7A1C0DE0000000000000000A /* PrivacyInfo.xcprivacy */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = PrivacyInfo.xcprivacy; sourceTree = "<group>"; };\n/* End PBXFileReference section */',
    ],
    [
      '				504EC3131FED79650016851F /* Info.plist */,\n',
      '				504EC3131FED79650016851F /* Info.plist */,\n				7A1C0DE0000000000000000A /* PrivacyInfo.xcprivacy */,\n',
    ],
    [
      '				504EC3121FED79650016851F /* LaunchScreen.storyboard in Resources */,\n',
      '				504EC3121FED79650016851F /* LaunchScreen.storyboard in Resources */,\n				7A1C0DE0000000000000000B /* PrivacyInfo.xcprivacy in Resources */,\n',
    ],
  ])
  // The project has these settings twice, for debugging and for the release.
  edit(
    project,
    ['debug', 'release'].flatMap(() => [
      [
        'CODE_SIGN_STYLE = Automatic;\n				CURRENT_PROJECT_VERSION = 1;',
        `${target}\n				CURRENT_PROJECT_VERSION = ${app.build};`,
      ],
      ['MARKETING_VERSION = 1.0;', `MARKETING_VERSION = ${app.version};`],
      // The app runs in portrait on a phone. An iPad shows it like a phone.
      ['TARGETED_DEVICE_FAMILY = "1,2";', 'TARGETED_DEVICE_FAMILY = 1;'],
    ]),
  )

  const assets = join(folder, 'Assets.xcassets')
  await render('icon-only', join(assets, 'AppIcon.appiconset/AppIcon-512@2x.png'), 1024)
  for (const name of ['splash-2732x2732', 'splash-2732x2732-1', 'splash-2732x2732-2']) {
    await render('splash', join(assets, `Splash.imageset/${name}.png`), 2732)
  }
}
