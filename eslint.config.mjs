import { readdirSync } from 'node:fs'
import js from '@eslint/js'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import { importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import ts from 'typescript-eslint'
import { late } from './scripts/late-rule.mjs'

// Each layer may import what stands before it, never what stands after it.
const layers = [
  ['runtime'],
  ['config', 'model', 'utils', 'common'],
  ['forms'],
  ['calls'],
  ['store'],
  ['mvrUI', 'components'],
  ['pages'],
  ['app'],
]
const upward = layers.slice(0, -1).flatMap((layer, i) =>
  layer.map((name) => ({
    target: `./src/${name}`,
    from: layers.slice(i + 1).flatMap((later) => later.map((other) => `./src/${other}`)),
    message:
      'Imports run one way: runtime → config, model, utils, common → forms → calls → store → mvrUI, components → pages → app.',
  })),
)

const feedback = 'Feedback goes through runtime/ui, so that one toast replaces the other and back closes dialogs.'
const markup = 'Markup from outside is shown by rich-text, which cleans it.'
const noMarkup = {
  selector: ':matches(MemberExpression, Property)[computed=false] > Identifier[name=/^(inner|outer)HTML$/]',
  message: markup,
}
const inCalls = 'Every server call is a function of src/calls.'
const noPath = [String.raw`Literal[value=/apishop\x2F/]`, String.raw`TemplateElement[value.raw=/apishop\x2F/]`].map(
  (selector) => ({
    selector,
    message: inCalls,
  }),
)
const noCall = { target: ['./src/components', './src/pages'], from: './src/utils/call.ts', message: inCalls }

// Text takes one of the seven sizes, which bring their line height; 0 and 1 are for signs and pictures.
const ownLine = /line-height:(?! *(?:[01]|var\(--t\d+-line\));)/g
/** Finds in a view what its styles should not say. */
const without = (pattern, message) => ({
  create: ({ sourceCode, report }) => ({
    Program() {
      for (const { index } of sourceCode.text.matchAll(pattern))
        report({ loc: sourceCode.getLocFromIndex(index), message })
    },
  }),
})
const type = {
  rules: {
    sizes: without(ownLine, 'Write font-size: var(--t14): the sizes of look.css bring their line height along.'),
    neighbours: without(
      /\* \+ /g,
      'Write :not(:first-child): with * + … the browser styles the whole app anew whenever anything is added to it.',
    ),
  },
}

const answers =
  'Only utils/call and what lies below it know codes and messages: everybody else gets `{ data }` or `{ failed }`.'
const noEnvelope = [
  "ObjectExpression > Property[key.name='code'][value.value=0]",
  "ObjectExpression:has(> Property[key.name='code']):has(> Property[key.name='message'])",
].map((selector) => ({ selector, message: answers }))

const folders = (path) =>
  readdirSync(new URL(path, import.meta.url), { withFileTypes: true }).flatMap((entry) =>
    entry.isDirectory() ? entry.name : [],
  )
const acrossPages = folders('src/pages')
  .flatMap((area) => folders(`src/pages/${area}`).map((page) => `./${area}/${page}`))
  .map((page) => ({
    target: `./src/pages/${page}`,
    from: './src/pages',
    except: [page],
    message: "A page never imports another page's folder: what two pages need stands in components, model or utils.",
  }))

export default ts.config(
  { ignores: ['**/dist', '**/node_modules', 'public', 'test-results', 'src/components.d.ts'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  {
    languageOptions: { globals: { ...globals.browser, ...globals.node } },
    plugins: { 'import-x': importX },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver()],
      // Without these, a cycle goes unseen.
      'import-x/extensions': ['.ts', '.mjs'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'] },
    },
    rules: {
      'import-x/no-restricted-paths': ['error', { zones: [...upward, ...acrossPages, noCall] }],
      'import-x/no-cycle': 'error',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    plugins: { type },
    rules: {
      'type/sizes': 'error',
      'type/neighbours': 'error',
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
          patterns: [
            {
              regex: '^vant$',
              importNamePattern: '^(show|close|Toast|Dialog|Popup|Notify|ActionSheet|ImagePreview)',
              message: feedback,
            },
            { regex: '^vant/', message: feedback },
            { regex: '^@/utils/(envelope|adapter)$', message: answers },
            { regex: '^@/utils/request$', importNames: ['request'], message: answers },
            { regex: '^@/utils/system', importNames: ['showTips'], message: 'showTips comes from @/utils.' },
            {
              regex: '^@/utils(/date|/filters)?$',
              importNames: ['formatDate'],
              message: 'The times of records are written by @/utils/times.',
            },
            { regex: '^@/utils/agreed', message: 'Agreed names are for others: each says what to use instead.' },
            { regex: '^@/store', importNames: ['useEventTracking'], message: 'leaveTrace of utils/trace.' },
            {
              regex: '^@/calls$',
              message: 'Name the file: @/calls/index holds the calls whose path begins with index/.',
            },
          ],
        },
      ],
      'no-restricted-syntax': ['error', noMarkup],
      'vue/no-restricted-v-bind': ['error', { argument: '/^inner-?html$/i', message: markup }],
      'vue/no-restricted-syntax': [
        'error',
        {
          selector: "VElement[rawName='van-calendar']:not(:has(VAttribute[key.argument.name='poppable']))",
          message: 'Put the calendar into a popup-view, with :poppable="false": back then closes it and not the page.',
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
  {
    files: ['src/{store,mvrUI,components,pages,app}/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    rules: { 'no-restricted-syntax': ['error', noMarkup, ...noEnvelope, ...noPath] },
  },
  {
    files: ['src/calls/**/*.ts'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'TSObjectKeyword',
          message:
            'What a call sends has the type that its model makes: Query of utils/call for a list, else a type of src/model.',
        },
      ],
    },
  },
  {
    files: ['src/{components,pages}/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    plugins: { answers: { rules: { late } } },
    rules: { 'answers/late': 'error' },
  },
)
