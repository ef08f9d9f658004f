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
 * By default the build makes a separate file of any code that some pages share: dozens of requests instead of two. The
 * first file has what the app needs to start. The second has what it always loads after the first screen: the pages
 * that this screen opens, and the helpers that nearly every page needs. Large code that is rarely needed stays out.
 */
const second = [
  /\/src\/(pageFiles\.ts|kit\/UiLayer\.vue|components\/places\/Area(PickerModal|Wheel))/,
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
    // All components use `setup`. Without the options API Vue is smaller.
    vue({ features: { optionsAPI: false } }),
    phoneFrame(),
    polyfills(),
    // Imports Vant's controls and their styles into the templates that use them.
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
    // Code that the app was still loading when a test file was done, such as that of its first toast.
    onUnhandledError: ({ name }) => name !== 'EnvironmentTeardownError',
    // On a busy machine the first import of many modules alone can take seconds.
    testTimeout: 30_000,
    hookTimeout: 60_000,
    // Vant's controls import their styles, which Node can't. As one file they also load in a tenth of the time.
    server: { deps: { inline: ['vant'] } },
    deps: { optimizer: { client: { enabled: true, include: ['vant/es'] } } },
  },
  // Bundles the packages of all pages when the server starts. Otherwise the app would reload when a page first needs
  // one.
  optimizeDeps: { entries: ['index.html', 'src/**/*.{ts,vue}', '!**/*.test.ts'], exclude: ['vant'] },
  css: { postcss: { plugins: [vantInRem(), vantFont()] } },
  build: {
    target: ['es2020', 'chrome88', 'safari15'],
    chunkSizeWarningLimit: 1000,
    ...(mode === 'test'
      ? // The journeys also need the small app that tests the page stack, and the gallery of the shared components.
        {
          outDir: 'dist-test',
          rollupOptions: { input: ['index.html', 'tests/stack/index.html', 'tests/gallery/index.html'] },
        }
      : { rollupOptions: { output: { codeSplitting: { groups: files } } } }),
  },
}))
