import { defineConfigWithVueTs, vueTsConfigs } from '@vue/eslint-config-typescript'
import skipFormatting from '@vue/eslint-config-prettier/skip-formatting'
import vue from 'eslint-plugin-vue'

/** Matches imports from the layers above a file's own. */
const above = (...folders) => ({
  regex: `^(@/|(\\.\\./)+)(${folders.join('|')})(/|$)`,
  message: 'Imports point downwards: pages → components → utils and store → kit.',
})
const storage = ['@/kit/storage', '@/utils/marlix/storage'].map((name) => ({
  name,
  importNames: ['setStorage'],
  message: 'Say whose it is: setVisitorStorage or setPhoneStorage of @/utils/visitor/visitorStorage.',
}))
const restrictImports = (files, restricted) => ({
  files,
  // Tests combine layers, and so does the file that starts the app for them.
  ignores: ['**/*.test.ts', 'src/kit/testing.ts'],
  rules: { 'no-restricted-imports': ['error', restricted] },
})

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
      'no-restricted-syntax': [
        'error',
        {
          selector: 'ObjectExpression > SpreadElement > ObjectExpression',
          message: 'TypeScript looks for no unknown fields in there: a misspelt one goes unnoticed.',
        },
        {
          // Unit tests begin with the sandbox that they need.
          selector: 'ImportDeclaration[source.value=/^[.](?!.*sandbox)/] + ImportDeclaration[source.value=/^[^.]/]',
          message: 'Relative imports come last.',
        },
      ],
    },
  },
  restrictImports(['src/kit/**'], { patterns: [above('store', 'utils', 'components', 'pages')] }),
  restrictImports(['src/{store,utils}/**'], { patterns: [above('components', 'pages')] }),
  restrictImports(['src/components/**'], { paths: storage, patterns: [above('pages')] }),
  restrictImports(['src/pages/**'], { paths: storage }),
)
