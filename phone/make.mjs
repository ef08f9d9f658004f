// Makes the Android or the iOS project from the built app. Nothing in a project is edited by hand: all differences from
// Capacitor's template are written here, and the next run applies them again.
import { execSync } from 'node:child_process'
import { existsSync, readFileSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { parseEnv } from 'node:util'
import { finishAndroid } from './android.mjs'
import { edit } from './edit.mjs'
import { finishIos } from './ios.mjs'

const here = import.meta.dirname
const root = join(here, '..')
const platform = process.argv[2]
const finish = { android: finishAndroid, ios: finishIos }[platform]
if (!finish) throw new Error('Say which: npm run android, or npm run ios')
const start = join(root, 'dist/index.html')
if (!existsSync(start)) throw new Error('There is no built app: run "npm run build" in the folder above')

/** The project's folder. It is deleted and made again, which mustn't cost the operator an irreplaceable signing key. */
const folder = join(here, platform)
const key =
  existsSync(folder) && readdirSync(folder, { recursive: true }).find((file) => /\.(jks|keystore)$/i.test(file))
if (key)
  throw new Error(
    `phone/${platform}/${key} would be deleted with the old project: move this key to a safe place outside of it`,
  )

const { version, dependencies } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'))
const env = ['.env', '.env.local']
  .map((name) => join(root, name))
  .filter(existsSync)
  .reduce((all, file) => ({ ...all, ...parseEnv(readFileSync(file, 'utf8')) }), {})
const backEnd = `${env.VITE_HOST}/${env.VITE_API_PREFIX}`
const [, builtFor] = /<meta name="back-end" content="(.*?)"/.exec(readFileSync(start, 'utf8')) ?? []
if (builtFor !== backEnd)
  throw new Error(
    `dist/ was built for the back end "${builtFor}", but the settings name "${backEnd}": run "npm run build" in the folder above`,
  )
if (!env.VITE_HOST) console.warn('VITE_HOST is empty: on a phone this app will find no back end')
if (env.VITE_HOST?.startsWith('http:'))
  console.warn('VITE_HOST has no https: on phones the app loads it by https all the same')
if (env.PHONE_APP_ID === 'com.example.velmora')
  console.warn(
    `PHONE_APP_ID is ${env.PHONE_APP_ID}: the stores refuse it, and after the first release no other can follow`,
  )

const [major, minor, patch] = version.split('.')
const app = {
  folder,
  modules: join(root, 'node_modules'),
  id: env.PHONE_APP_ID,
  name: 'Velmora旅游',
  /** "1.35.01" and 13501. */
  version: `${major}.${minor}.${patch.padStart(2, '0')}`,
  build: +major * 10000 + +minor * 100 + +patch,
  wechatId: env.PHONE_WECHAT_APP_ID,
  universalLink: env.PHONE_UNIVERSAL_LINK,
  push: env.VITE_PUSH === 'on',
}

/** The app's dependencies with native code for phones, as their `package.json` says. */
const plugins = Object.keys(dependencies).filter((name) => {
  const { capacitor } = JSON.parse(readFileSync(join(root, 'node_modules', name, 'package.json'), 'utf8'))
  return capacitor && (app.push || name !== '@capacitor/push-notifications')
})

const config = {
  appId: app.id,
  appName: app.name,
  webDir: '../dist',
  includePlugins: plugins,
  backgroundColor: '#ffffff',
  zoomEnabled: false,
  plugins: {
    // The app hides the start screen once the first page is ready. If its code never runs, the screen closes by itself.
    SplashScreen: { launchShowDuration: 10_000, launchFadeOutDuration: 0, showSpinner: true, spinnerColor: '#1280e4' },
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
    // While the app is in front, it shows messages itself.
    PushNotifications: { presentationOptions: [] },
    ...(app.wechatId && { CapacitorWechat: { appId: app.wechatId, universalLink: app.universalLink } }),
  },
}
writeFileSync(join(here, 'capacitor.config.json'), JSON.stringify(config, null, 2))

rmSync(app.folder, { recursive: true, force: true })
// On Windows only a shell finds this command.
execSync(`cap add ${platform}`, { cwd: here, stdio: 'inherit' })
// Phones block pictures with an `http:` URL, such as the vendor's. This makes the app load them by `https:`.
edit(join(folder, { android: 'app/src/main/assets', ios: 'App/App' }[platform], 'public/index.html'), [
  ['<head>', '<head>\n    <meta http-equiv="Content-Security-Policy" content="upgrade-insecure-requests" />'],
])
await finish(app)
console.log(`\nphone/${platform} is ready: ${app.name} ${app.version}`)
