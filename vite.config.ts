import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import { vantInRem } from './build/vantInRem.ts'

export default defineConfig({
  // The built app also runs from a folder of a host, and inside the phone's package.
  base: './',
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  plugins: [
    vue(),
    // Vant's controls and their styles come with the templates that use them.
    components({ dirs: [], dts: false, resolvers: [VantResolver()] }),
  ],
  css: { postcss: { plugins: [vantInRem()] } },
  build: { target: ['es2020', 'chrome87', 'safari14'], chunkSizeWarningLimit: 1000 },
})
