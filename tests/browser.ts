import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from '@playwright/test'

const onPath = (name: string) => {
  try {
    return execFileSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).trim()
  } catch {
    return ''
  }
}

/**
 * The Chromium for the journeys: the one that CHROMIUM names, one on the path, or Playwright's own.
 * On a Debian machine where packages may be installed it is installed, with a Chinese font.
 */
export function findChromium(): string {
  const found = () =>
    [process.env.CHROMIUM, onPath('chromium'), onPath('google-chrome'), chromium.executablePath()].find(
      (path) => path && existsSync(path),
    )
  const path = found()
  if (path) return path
  if (process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Debian’s chromium for the journeys ...')
    const install = (...args: string[]) => execFileSync('apt-get', [...args, '-y', '-qq'], { stdio: 'ignore' })
    install('update')
    install('install', 'chromium', 'fonts-noto-cjk')
    return found()!
  }
  throw new Error(
    'The journeys need Chromium: install it, or name it in CHROMIUM, or run "npx playwright install chromium".',
  )
}
