import { defineConfigWithVueTs, vueTsConfigs } from '@vue/eslint-config-typescript'
import skipFormatting from '@vue/eslint-config-prettier/skip-formatting'
import vue from 'eslint-plugin-vue'

export default defineConfigWithVueTs(
  { ignores: ['dist', 'dist-test', 'phone/android', 'phone/ios', 'test-results', 'playwright-report'] },
  vue.configs['flat/recommended'],
  vueTsConfigs.recommended,
  skipFormatting,
  {
    rules: {
      // Every page is called main.vue, and a part of a feature may have a short name in its own folder.
      'vue/multi-word-component-names': 'off',
      // With TypeScript an optional prop says by its type that it may be missing.
      'vue/require-default-prop': 'off',
      // A page's frame keeps the state of its page up to date.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      // Only the rich-text view turns HTML into elements.
      'vue/no-v-html': 'error',
    },
  },
)
