import { readdirSync } from 'node:fs'
import js from '@eslint/js'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import { importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import ts from 'typescript-eslint'
import { noActionAfterAwait } from './scripts/await-rule.mjs'

// A layer may import from the layers before it, never from later ones.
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
const layerZones = layers.slice(0, -1).flatMap((layer, i) =>
  layer.map((name) => ({
    target: `./src/${name}`,
    from: layers.slice(i + 1).flatMap((later) => later.map((other) => `./src/${other}`)),
    message:
      'Import only from earlier layers: runtime → config, model, utils, common → forms → calls → store → mvrUI, components → pages → app.',
  })),
)

const feedbackMessage =
  'Import toasts and dialogs from runtime/ui: there, a new toast replaces the last one, and back closes dialogs.'
const markupMessage = 'Show external markup with <rich-text>, which sanitizes it.'
const noMarkup = {
  selector: ':matches(MemberExpression, Property)[computed=false] > Identifier[name=/^(inner|outer)HTML$/]',
  message: markupMessage,
}
const callMessage = 'Call the server through a function in src/calls.'
const noCallPath = [String.raw`Literal[value=/apishop\x2F/]`, String.raw`TemplateElement[value.raw=/apishop\x2F/]`].map(
  (selector) => ({
    selector,
    message: callMessage,
  }),
)
const callZone = { target: ['./src/components', './src/pages'], from: './src/utils/call.ts', message: callMessage }

// Text uses one of the seven font sizes, which set their line height. 0 and 1 are for icons and pictures.
const ownLineHeight = /line-height:(?! *(?:[01]|var\(--t\d+-line\));)/g
/** Creates a rule that reports each match of a pattern in a view. */
const forbid = (pattern, message) => ({
  create: ({ sourceCode, report }) => ({
    Program() {
      for (const { index } of sourceCode.text.matchAll(pattern))
        report({ loc: sourceCode.getLocFromIndex(index), message })
    },
  }),
})
const styles = {
  rules: {
    'line-height': forbid(
      ownLineHeight,
      'Write font-size: var(--t14) without a line-height: each size in look.css sets its own.',
    ),
    'adjacent-sibling': forbid(
      /\* \+ /g,
      'Write :not(:first-child) instead of * + …, which makes the browser restyle the whole app whenever an element is added.',
    ),
  },
}

const envelopeMessage =
  'Use `{ data }` or `{ failed }` from utils/call: only utils/call and the modules below it handle response codes and messages.'
const noEnvelope = [
  "ObjectExpression > Property[key.name='code'][value.value=0]",
  "ObjectExpression:has(> Property[key.name='code']):has(> Property[key.name='message'])",
].map((selector) => ({ selector, message: envelopeMessage }))
/** scripts/components.mjs reads the parameters as text, so it can't follow the name of a type. */
const noNamedQuery = {
  selector: "CallExpression[callee.name='usePage'] > TSTypeParameterInstantiation > :not(TSTypeLiteral)",
  message: 'List the parameters here, as in usePage<{ id: string }>(): links are checked against them.',
}

const folders = (path) =>
  readdirSync(new URL(path, import.meta.url), { withFileTypes: true }).flatMap((entry) =>
    entry.isDirectory() ? entry.name : [],
  )
const pageZones = folders('src/pages')
  .flatMap((area) => folders(`src/pages/${area}`).map((page) => `./${area}/${page}`))
  .map((page) => ({
    target: `./src/pages/${page}`,
    from: './src/pages',
    except: [page],
    message: "Don't import from another page's folder: move shared code to components, model or utils.",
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
      // Without these, cycles aren't detected.
      'import-x/extensions': ['.ts', '.mjs'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'] },
    },
    rules: {
      'import-x/no-restricted-paths': ['error', { zones: [...layerZones, ...pageZones, callZone] }],
      'import-x/no-cycle': 'error',
      'import-x/order': [
        'error',
        {
          groups: ['builtin', 'external', 'internal', 'parent', 'sibling', 'index'],
          pathGroups: [{ pattern: '@/**', group: 'internal' }],
          alphabetize: { order: 'asc' },
        },
      ],
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    plugins: { styles },
    rules: {
      'styles/line-height': 'error',
      'styles/adjacent-sibling': 'error',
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
              message: feedbackMessage,
            },
            { regex: '^vant/', message: feedbackMessage },
            { regex: '^@/utils/(envelope|adapter)$', message: envelopeMessage },
            { regex: '^@/utils/request$', importNames: ['request'], message: envelopeMessage },
            {
              regex: '^@/utils/agreed',
              message: 'Agreed names are for other code: use the function named in the comment at their definition.',
            },
            { regex: '^@/store', importNames: ['useEventTracking'], message: 'Use trackEvent from @/utils/tracking.' },
            {
              regex: '^@/calls$',
              message:
                'Import from a file in @/calls: its index.ts only holds the calls whose path begins with index/.',
            },
          ],
        },
      ],
      'no-restricted-syntax': ['error', noMarkup],
      'vue/no-restricted-v-bind': ['error', { argument: '/^inner-?html$/i', message: markupMessage }],
      'vue/no-restricted-syntax': [
        'error',
        {
          selector: "VElement[rawName='van-calendar']:not(:has(VAttribute[key.argument.name='poppable']))",
          message:
            'Put the calendar into a <popup-view> and set :poppable="false", so that back closes the calendar and not the page.',
        },
      ],
      'vue/no-restricted-html-elements': [
        'error',
        ...['van-toast', 'van-dialog', 'van-popup', 'van-action-sheet', 'van-image-preview'].map((element) => ({
          element,
          message: 'Use runtime/ui: <popup-view> for popups, and its functions for toasts, dialogs and sheets.',
        })),
      ],
    },
  },
  {
    files: ['src/utils/**/*.ts'],
    ignores: ['src/utils/agreed/**'],
    rules: {
      'no-restricted-syntax': [
        'error',
        noMarkup,
        ...['ExportAllDeclaration', 'ExportNamedDeclaration[source]'].map((selector) => ({
          selector,
          message: "Don't export a function again: it is imported from the file that defines it.",
        })),
      ],
    },
  },
  {
    files: ['src/{store,mvrUI,components,pages,app}/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    rules: { 'no-restricted-syntax': ['error', noMarkup, noNamedQuery, ...noEnvelope, ...noCallPath] },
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
            'Use the exact type of the request body: Query from utils/call for a list, otherwise a type from src/model.',
        },
      ],
    },
  },
  {
    files: ['src/{components,pages}/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    plugins: { app: { rules: { 'no-action-after-await': noActionAfterAwait } } },
    rules: { 'app/no-action-after-await': 'error' },
  },
)
