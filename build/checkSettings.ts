import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { loadEnvFile } from 'node:process'
import type { Plugin } from 'vite'

const address = /^(https?:\/\/[^\s/]\S*|\/(?!\/)\S*)$/
const likeAddress =
  'an address such as "https://www.example.com/member", or "/member" for a folder on the back end’s host'
const hosts = /^[^/]*$/
const likeHosts = 'a host name such as "pictures.example.com", without "https://"'
const number = /^-?\d+(\.\d+)?$/

/** Settings that break the app, or a feature, if they are malformed: the pattern of each, and its description. */
const forms: Record<string, [RegExp, string]> = {
  // The folder has a setting of its own, and would be added twice.
  VITE_HOST: [/^(https?:\/\/[^\s/]+\/*)?$/, 'an address without a folder, such as "https://api.example.com"'],
  VITE_API_PREFIX: [/^[^\s/]+(\/[^\s/]+)*$/, 'a folder without "/" before or after it, such as "api"'],
  VITE_H5_URL: [address, likeAddress],
  VITE_VENDOR_WEB_HOSTS: [hosts, likeHosts],
  VITE_VENDOR_STATIC: [address, likeAddress],
  VITE_VENDOR_DISTRICTS: [address, likeAddress],
  VITE_VENDOR_CARD_BACK: [address, likeAddress],
  VITE_ACCOUNT_QRCODE: [address, likeAddress],
  VITE_FRAME_API: [address, likeAddress],
  VITE_WEB_SITE: [address, likeAddress],
  VITE_LATITUDE: [number, 'a number such as 27.72'],
  VITE_LONGITUDE: [number, 'a number such as 109.19'],
  // Maps can do without tiles.
  VITE_MAP_TILES: [
    new RegExp(`${address.source}|^$`),
    'an address such as "https://tiles.example.com/{z}/{x}/{y}.png"',
  ],
  VITE_MAP_PAGE: [address, likeAddress],
  VITE_PLACE_SEARCH: [address, likeAddress],
  VITE_FOLDER_THUMBNAIL_HOST: [hosts, likeHosts],
  VITE_NAMED_THUMBNAIL_HOST: [hosts, likeHosts],
  VITE_IMG_Q: [/^04[\da-f]{128}$/i, '"04" and 128 more hexadecimal digits'],
  VITE_IMG_D: [/^[\da-f]{64}$/i, '64 hexadecimal digits'],
  VITE_COUPON_KEY: [/^[!-~]{16}$/, '16 ASCII characters'],
}

/** Stops Vite if the operator's settings would make an app that doesn't work. */
export function checkSettings(): Plugin {
  return {
    name: 'check-settings',
    config({ root = '.' }, { mode }) {
      // The tests place orders. They always use the sandbox, never the back end that `.env.local` names.
      if (mode === 'test') loadEnvFile(resolve(root, '.env'))
    },
    configResolved({ env, root }) {
      const faults = Object.entries(forms)
        .filter(([name, [form]]) => !form.test(env[name] ?? ''))
        .map(([name, [, like]]) => `${name} should be ${like}.`)
      // Without a host the app treats the back end as the sandbox. Only `npm run build` is for a real back end.
      if (!env.VITE_HOST && process.env.npm_lifecycle_event === 'build' && existsSync(resolve(root, '.env.local')))
        faults.push('VITE_HOST is missing in .env.local: a real back end needs it, even if it shares the app’s host.')
      if (!faults.length) return
      const error = new Error(faults.join('\n'))
      // A stack trace into this check doesn't help an operator.
      error.stack = error.message
      throw error
    },
  }
}
