import { expect, test } from 'vitest'
import { settingsFrom } from './settings'

test.each([
  ['nothing', undefined, undefined],
  ['missing values', { bigArea: null, bank: null, app_version: undefined }, {}],
  [
    'choices',
    { bigArea: [{ name: '华东', value: 1 }, null], carAttributes: { 0: { title: 'SUV', value: 'suv' } } },
    { bigArea: [{ name: '华东', value: 1 }], carAttributes: [{ title: 'SUV', value: 'suv', url: '', select_url: '' }] },
  ],
  [
    'numbers',
    { guaranteeDeposit: 2000, app_version: { version: 3, to_update: '0' } },
    { guaranteeDeposit: '2000', app_version: { version: '3', content: '', downloadUrl: '', to_update: false } },
  ],
])('settings from %s', (_case, sent, settings) => {
  expect(settingsFrom(sent)).toEqual(settings)
})
