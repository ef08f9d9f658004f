import { copyFileSync, cpSync, existsSync, mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { edit } from './edit.mjs'
import { render, renderRound } from './pictures.mjs'

/** Only the permissions that the app uses. Those for the network and vibration come with their plugins. */
const permissions = `
    <uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" />
    <uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" />
    <uses-feature android:name="android.hardware.location.gps" android:required="false" />
    <uses-permission android:name="android.permission.CAMERA" />
    <uses-feature android:name="android.hardware.camera" android:required="false" />
    <uses-permission android:name="android.permission.READ_EXTERNAL_STORAGE" android:maxSdkVersion="32" />
    <uses-permission android:name="android.permission.WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="29" />
    <!-- Notifications are shown at once, never at a set time. -->
    <uses-permission android:name="android.permission.SCHEDULE_EXACT_ALARM" tools:node="remove" />
    <uses-permission android:name="android.permission.RECEIVE_BOOT_COMPLETED" tools:node="remove" />

    <queries>
        <package android:name="com.tencent.mm" />
    </queries>
</manifest>`

/**
 * Keeps the app's data out of backups and, from Android 12 on, out of transfers to the owner's next phone: it contains
 * the session and identity numbers.
 */
const excluded = ['root', 'file', 'database', 'sharedpref', 'external']
  .map((domain) => `        <exclude domain="${domain}" path="." />\n`)
  .join('')
const dataRules = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
    <cloud-backup>
${excluded}    </cloud-backup>
    <device-transfer>
${excluded}    </device-transfer>
</data-extraction-rules>
`

/** The messaging platform sends its responses to an activity with exactly this name. */
const wechatActivity = `
        <activity
            android:name=".wxapi.WXEntryActivity"
            android:exported="true"
            android:launchMode="singleTask"
            android:taskAffinity="\${applicationId}"
            android:theme="@android:style/Theme.Translucent.NoTitleBar" />

        <provider`

/** From Android 16 on, tablets rotate every app to landscape unless it declares that it doesn't support this. */
const upright = `
            <property
                android:name="android.window.PROPERTY_COMPAT_ALLOW_RESTRICTED_RESIZABILITY"
                android:value="true" />

            <intent-filter>`

/** Identifies the app to Google's push service. With the plugin but without this file the app crashes at its start. */
const pushAccount = join(import.meta.dirname, 'google-services.json')

/**
 * On Android 10, current web views make room for the keyboard by themselves. Capacitor subtracts the same height from
 * the page again, which leaves next to nothing of it. The project gets a copy of Capacitor that doesn't. Web views
 * before version 140 take another path through that code, and need the room that it makes.
 */
function mendKeyboard(app) {
  const name = 'capacitor-android'
  const copy = join(app.folder, name)
  cpSync(join(import.meta.dirname, 'node_modules/@capacitor/android/capacitor'), copy, { recursive: true })
  edit(join(copy, 'src/main/java/com/getcapacitor/plugin/SystemBars.java'), [
    ['import android.util.TypedValue;', 'import android.os.Build;\nimport android.util.TypedValue;'],
    [
      'v.setPadding(0, 0, 0, keyboardVisible ? imeInsets.bottom : 0);',
      'v.setPadding(0, 0, 0, keyboardVisible && Build.VERSION.SDK_INT >= Build.VERSION_CODES.R ? imeInsets.bottom : 0);',
    ],
  ])
  edit(join(app.folder, 'capacitor.settings.gradle'), [
    ["new File('../node_modules/@capacitor/android/capacitor')", `new File('./${name}')`],
  ])
}

export async function finishAndroid(app) {
  if (app.push) {
    if (!existsSync(pushAccount)) throw new Error('VITE_PUSH is on, but phone/google-services.json is missing')
    copyFileSync(pushAccount, join(app.folder, 'app/google-services.json'))
  }
  const main = join(app.folder, 'app/src/main')
  edit(join(main, 'AndroidManifest.xml'), [
    ['<manifest ', '<manifest xmlns:tools="http://schemas.android.com/tools" '],
    [
      'android:allowBackup="true"',
      'android:allowBackup="false"\n        android:dataExtractionRules="@xml/data_extraction_rules"\n        tools:replace="android:allowBackup"',
    ],
    ['android:name=".MainActivity"', 'android:name=".MainActivity"\n            android:screenOrientation="portrait"'],
    ['\n            <intent-filter>', upright],
    ['\n        <provider', wechatActivity],
    ['\n</manifest>', permissions],
  ])
  writeFileSync(join(main, 'res/xml/data_extraction_rules.xml'), dataRules)
  edit(join(main, 'res/values/styles.xml'), [
    // The app keeps its light colours, whatever theme the phone has.
    ['Theme.AppCompat.DayNight.NoActionBar', 'Theme.AppCompat.Light.NoActionBar'],
    [
      '<item name="android:background">@drawable/splash</item>',
      '<item name="android:background">@drawable/splash</item>\n        <item name="windowSplashScreenBackground">#FFFFFF</item>',
    ],
  ])
  edit(join(app.folder, 'app/build.gradle'), [
    ['versionCode 1\n', `versionCode ${app.build}\n`],
    ['versionName "1.0"', `versionName "${app.version}"`],
  ])

  const wechat = join(main, 'java', ...app.id.split('.'), 'wxapi')
  mkdirSync(wechat, { recursive: true })
  writeFileSync(
    join(wechat, 'WXEntryActivity.java'),
    `package ${app.id}.wxapi;

import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

public class WXEntryActivity extends WechatResponseActivity {}
`,
  )
  mendKeyboard(app)
  await drawPictures(join(main, 'res'))
}

/** Icons are 48 units wide, the layers of adaptive icons 108. */
const densities = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 }

async function drawPictures(resources) {
  for (const [density, scale] of Object.entries(densities)) {
    const folder = join(resources, `mipmap-${density}`)
    await render('icon-only', join(folder, 'ic_launcher.png'), 48 * scale)
    await renderRound('icon-only', join(folder, 'ic_launcher_round.png'), 48 * scale)
    await render('icon-foreground', join(folder, 'ic_launcher_foreground.png'), 108 * scale)
    await render('icon-background', join(folder, 'ic_launcher_background.png'), 108 * scale)
  }
  for (const name of ['ic_launcher', 'ic_launcher_round']) {
    edit(join(resources, `mipmap-anydpi-v26/${name}.xml`), [
      ['@color/ic_launcher_background', '@mipmap/ic_launcher_background'],
    ])
  }
  // Each start screen keeps its size from the template. The app runs in portrait only.
  for (const folder of readdirSync(resources)) {
    if (folder.startsWith('drawable-land')) rmSync(join(resources, folder), { recursive: true })
    else if (folder === 'drawable' || folder.startsWith('drawable-port')) {
      const file = join(resources, folder, 'splash.png')
      const { width, height } = await sharp(file).metadata()
      await render('splash', file, width, height)
    }
  }
}
