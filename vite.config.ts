import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { assetFiles } from './build/assetFiles.ts'
import { checkSettings } from './build/checkSettings.ts'
import { contentPolicy } from './build/contentPolicy.ts'
import { polyfills } from './build/polyfills.ts'
import { phoneFrame } from './build/phoneFrame.ts'
import { firstPaint } from './build/firstPaint.ts'
import { chunks } from './build/chunks.ts'
import { sandbox } from './build/sandbox.ts'
import { stylesInScripts } from './build/stylesInScripts.ts'
import { vantFields } from './build/vantFields.ts'
import { vantFont } from './build/vantFont.ts'
import { vantInRem } from './build/vantInRem.ts'
import { vantNames } from './build/vantNames.ts'

/**
 * Left alone, the build makes a file of whatever some pages share: dozens of requests where two will do. The first file
 * is the start, the second what the app always fetches once the first screen stands: the pages that this screen leads
 * to, and the helpers that nearly every page needs. What is large and rarely needed stays out.
 */
const second = [
  /\/src\/(pageFiles\.ts|kit\/UiLayer\.vue|components\/areaPicker\/)/,
  /\/src\/pages\/(home\/later\.ts|(serve|video|my|noNetwork|scenic)\/main\.vue|indexPKG\/(globalSearch|notice)\/)/,
  /\/src\/(kit\/(?!leaflet|preview|push|phoneShell)|utils\/(?!globalMethods\/(dates|crypto)))[\w/]+\.ts$/,
]
const files = [
  { name: 'start', tags: ['$initial' as const], priority: 2 },
  { name: 'second', test: (id: string) => second.some((pattern) => pattern.test(id)), priority: 1 },
]

export default defineConfig(({ mode }) => ({
  // The built app also runs from a folder of a host, and inside the phone's package.
  base: './',
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  plugins: [
    checkSettings(),
    // All components are written with `setup`; without the older way Vue is smaller.
    vue({ features: { optionsAPI: false } }),
    phoneFrame(),
    polyfills(),
    // Vant's controls and their styles come with the templates that use them.
    components({ dirs: [], dts: false, resolvers: [VantResolver()] }),
    vantNames(),
    vantFields(),
    firstPaint(),
    stylesInScripts(),
    chunks(),
    sandbox(),
    assetFiles(),
    contentPolicy(),
  ],
  test: {
    include: ['{src,sandbox,build}/**/*.test.ts'],
    environment: './build/testWindow.ts',
    setupFiles: 'src/kit/testingSetup.ts',
    // On a busy machine the first import of many modules alone can take seconds.
    testTimeout: 30_000,
    hookTimeout: 60_000,
    // Vant's controls import their styles, which Node can't; and as one file they load in a tenth of the time.
    server: { deps: { inline: ['vant'] } },
    deps: { optimizer: { client: { enabled: true, include: ['vant/es'] } } },
  },
  // All that pages load later is known from the start; otherwise the app reloads in the middle of trying it out.
  optimizeDeps: { entries: ['index.html', 'src/**/*.{ts,vue}', '!**/*.test.ts'], exclude: ['vant'] },
  css: { postcss: { plugins: [vantInRem(), vantFont()] } },
  build: {
    target: ['es2020', 'chrome88', 'safari15'],
    chunkSizeWarningLimit: 1000,
    ...(mode === 'test'
      ? // The journeys also need the small app on which the page stack is tried out, and the shared components.
        {
          outDir: 'dist-test',
          rollupOptions: { input: ['index.html', 'tests/stack/index.html', 'tests/gallery/index.html'] },
        }
      : { rollupOptions: { output: { codeSplitting: { groups: files } } } }),
  },
}))
