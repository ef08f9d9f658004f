// @ts-check
import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { createRequire } from 'node:module'
import { chromium } from '@playwright/test'

/** @param {string} name */
function onPath(name) {
  try {
    return execFileSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).trim()
  } catch {
    return undefined
  }
}

const PATIENCE_MS = 5 * 60_000

/**
 * Runs apt-get. Waits while another process holds its lock: a new machine first installs its own updates.
 * @param {string[]} args
 */
function aptGet(...args) {
  const start = Date.now()
  for (;;) {
    const { status, stderr } = spawnSync('apt-get', [...args, '-y', '-qq'], {
      env: { ...process.env, LC_ALL: 'C', DEBIAN_FRONTEND: 'noninteractive' },
      encoding: 'utf8',
      stdio: ['ignore', 'ignore', 'pipe'],
    })
    if (status === 0) return
    const isLocked = stderr.includes('Could not get lock')
    if (!isLocked || Date.now() - start > PATIENCE_MS) throw new Error(`apt-get ${args.join(' ')} says:\n${stderr}`)
    execFileSync('sleep', ['3'])
  }
}

const SHELL = 'chromium-headless-shell'

/** Whether Playwright has installed its headless shell, which is in a folder beside the one of its full Chromium. */
const hasPlaywrightShell = () =>
  existsSync(chromium.executablePath().replace(/chromium-(\d+).*/, 'chromium_headless_shell-$1'))

/**
 * Returns the path of the Chromium for the journeys and the bench: the one that `CHROMIUM` names, or an installed one,
 * preferably the headless shell, as it is faster. `undefined` stands for Playwright's own shell, which Playwright starts
 * if it gets no path.
 */
export function findChromium() {
  const { CHROMIUM } = process.env
  if (CHROMIUM && existsSync(CHROMIUM)) return CHROMIUM
  const shell = onPath(SHELL)
  if (shell || hasPlaywrightShell()) return shell
  return onPath('chromium') ?? onPath('google-chrome')
}

const hasChromium = () => Boolean(findChromium()) || hasPlaywrightShell()

/** Without a Chinese font texts are narrower, and some journeys don't find what they look for. */
function hasChineseFont() {
  try {
    return execFileSync('fc-list', [':lang=zh'], { encoding: 'utf8' }) !== ''
  } catch {
    return false
  }
}

/**
 * Installs what the journeys lack, before they begin: Chromium's headless shell and a Chinese font, from Debian's packages,
 * or the shell by Playwright if that isn't possible.
 */
export default function installMissing() {
  const packages = [
    ...(hasChromium() ? [] : [SHELL]),
    // `fontconfig` contains the command that finds the font the next time.
    ...(hasChineseFont() ? [] : ['fonts-noto-cjk', 'fontconfig']),
  ]
  const canUseApt = process.getuid?.() === 0 && Boolean(onPath('apt-get'))
  if (canUseApt && packages.length) {
    console.log(`Installing ${packages.join(', ')} ...`)
    try {
      aptGet('update')
      aptGet('install', ...packages)
    } catch (error) {
      console.error(String(error))
    }
  }
  if (hasChromium()) return

  console.log('Installing Playwright’s headless shell ...')
  const commandLine = createRequire(import.meta.url).resolve('@playwright/test/cli')
  const options = ['--only-shell', ...(canUseApt ? ['--with-deps'] : [])]
  try {
    execFileSync(process.execPath, [commandLine, 'install', 'chromium', ...options], { stdio: 'inherit' })
  } catch {
    throw new Error('There is no Chromium: install it, or name it in CHROMIUM.')
  }
}
