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
 *
 * If there is no Chromium, installs the shell: from Debian's packages with a Chinese font, or by Playwright if that isn't
 * possible.
 */
export function findChromium() {
  const { CHROMIUM } = process.env
  if (CHROMIUM && existsSync(CHROMIUM)) return CHROMIUM
  const shell = onPath(SHELL)
  if (shell || hasPlaywrightShell()) return shell
  const full = onPath('chromium') ?? onPath('google-chrome')
  if (full) return full

  const canUseApt = process.getuid?.() === 0 && Boolean(onPath('apt-get'))
  if (canUseApt) {
    console.log(`Installing Debian’s ${SHELL} ...`)
    try {
      aptGet('update')
      aptGet('install', SHELL, 'fonts-noto-cjk')
      return onPath(SHELL)
    } catch (error) {
      console.error(String(error))
    }
  }
  console.log('Installing Playwright’s headless shell ...')
  const commandLine = createRequire(import.meta.url).resolve('@playwright/test/cli')
  const options = ['--only-shell', ...(canUseApt ? ['--with-deps'] : [])]
  try {
    execFileSync(process.execPath, [commandLine, 'install', 'chromium', ...options], { stdio: 'inherit' })
  } catch {
    throw new Error('There is no Chromium: install it, or name it in CHROMIUM.')
  }
}
