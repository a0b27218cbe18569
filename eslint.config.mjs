import js from '@eslint/js'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import { importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import ts from 'typescript-eslint'

// Each layer may import what stands before it, never what stands after it.
const layers = [
  ['runtime'],
  ['config', 'model', 'utils', 'common'],
  ['store'],
  ['mvrUI', 'components'],
  ['pages'],
  ['app'],
]
const upward = layers.slice(0, -1).flatMap((layer, i) =>
  layer.map((name) => ({
    target: `./src/${name}`,
    from: layers.slice(i + 1).flatMap((later) => later.map((other) => `./src/${other}`)),
    message: 'Imports run one way: runtime → config, model, utils → store → mvrUI, components → pages → app.',
  })),
)

export default ts.config(
  { ignores: ['dist', 'node_modules', 'public', 'test-results', 'src/components.d.ts'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  {
    languageOptions: { globals: { ...globals.browser, ...globals.node } },
    plugins: { 'import-x': importX },
    settings: { 'import-x/resolver-next': [createTypeScriptImportResolver()] },
    rules: {
      'import-x/no-restricted-paths': ['error', { zones: upward }],
      'import-x/no-cycle': 'error',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'no-undef': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/require-default-prop': 'off',
      'vue/require-prop-types': 'off',
      'vue/prop-name-casing': 'off',
      'vue/attributes-order': 'off',
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/first-attribute-linebreak': 'off',
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
    },
  },
  { files: ['**/*.ts'], rules: { 'no-undef': 'off' } },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/runtime/ui/**'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [
            {
              name: 'vant',
              importNames: [
                'showToast',
                'showDialog',
                'showConfirmDialog',
                'showLoadingToast',
                'showNotify',
                'showImagePreview',
              ],
              message:
                'Feedback goes through runtime/ui, so that one toast replaces the other and back closes dialogs.',
            },
          ],
        },
      ],
      'vue/no-restricted-html-elements': [
        'error',
        ...['van-toast', 'van-dialog', 'van-popup', 'van-action-sheet', 'van-image-preview'].map((element) => ({
          element,
          message: 'Use runtime/ui: popup-view for popups, its functions for toasts, dialogs and sheets.',
        })),
      ],
    },
  },
  { files: ['src/pages/**/*.{ts,vue}'], rules: { 'import-x/no-internal-modules': 'off' } },
)
