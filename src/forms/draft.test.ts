import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/runtime/device'
import { appShown, currentRoute, pressBack, relaunch } from '@/runtime/pages'
import { modals } from '@/runtime/ui/feedback'
import { useDraft } from './draft'
import { JCheckFormHistory, JSetFormHistory } from '@/utils/Jtools'
import { openForm } from './page.fixture'

const empty = () => ({ name: '', photos: [] as string[], isTemporary: 0 })

async function openLead(options = {}) {
  const form = empty()
  const { made } = await openForm(() => useDraft('clueForm', form, options))
  return { form, draft: made }
}

const answer = async (given: 'confirm' | 'cancel' | 'back') => {
  modals[0]?.answer(given)
  await Promise.resolve()
}

beforeEach(async () => {
  await openForm(() => {})
  storage.clear()
})

test('a form that holds nothing closes without a question', async () => {
  await openLead()
  pressBack()
  expect([modals.length, currentRoute()]).toEqual([0, '/pages/list'])
})

test.each([
  ['confirm', '/pages/list', '陈先生'],
  ['cancel', '/pages/list', ''],
  ['back', '/pages/form', undefined],
] as const)('leaving a filled form and answering "%s"', async (given, route, nextName) => {
  const { form } = await openLead()
  form.name = '陈先生'
  pressBack()
  expect([currentRoute(), modals[0]?.options.content]).toEqual(['/pages/form', '是否保存后退出？'])
  await answer(given)
  expect(currentRoute()).toBe(route)
  if (nextName !== undefined) expect((await openLead()).form.name).toBe(nextName)
  expect(modals).toHaveLength(0)
})

test('a form that was sent closes without a question and leaves no draft', async () => {
  JSetFormHistory('clueForm', { name: '旧草稿' })
  const { form, draft } = await openLead()
  expect(form.name).toBe('旧草稿')
  draft.drop()
  pressBack()
  expect([currentRoute(), JCheckFormHistory('clueForm')]).toEqual(['/pages/list', null])
})

test('what was typed survives a session that ends, but not a prefilled form nobody touched', async () => {
  const { form } = await openLead()
  form.name = '陈先生'
  await relaunch('/pages/list')
  expect((await openLead()).form.name).toBe('陈先生')

  storage.clear()
  await openForm(() => useDraft('clueForm', { name: '预填' }))
  await relaunch('/pages/list')
  expect(JCheckFormHistory('clueForm')).toBeNull()
})

test('a phone that drops the app costs no text, and what the user has emptied stays empty', async () => {
  const { form } = await openLead()
  appShown(true)
  form.name = '陈先生'
  appShown(false)
  expect(JCheckFormHistory('clueForm')).toMatchObject({ name: '陈先生' })
  form.name = ''
  pressBack()
  expect(JCheckFormHistory('clueForm')).toBeNull()
})

test('an edited record is not covered by an old draft', async () => {
  JSetFormHistory('clueForm', { name: '旧草稿' })
  expect((await openLead({ restore: false })).form.name).toBe('')
})

test.each([
  [false, { name: '旧草稿' }],
  [true, null],
])('leaving an edited record without keeping it; it replaces the draft: %s', async (replaces, left) => {
  JSetFormHistory('clueForm', { name: '旧草稿' })
  const { form } = await openLead({ restore: false, replaces })
  form.name = '陈先生'
  pressBack()
  await answer('cancel')
  expect(JCheckFormHistory('clueForm')).toEqual(left)
})

test('drafts keep one entry a form, with the name that the form has', () => {
  JSetFormHistory('clueForm', { name: '陈先生' })
  JSetFormHistory('khcircleForm', { message: '新车到店' })
  JSetFormHistory('clueForm', null)
  expect(storage.get('JformHistory')).toEqual([
    { key: 'clueForm', data: null, name: '公海线索、客户管理' },
    { key: 'khcircleForm', data: { message: '新车到店' } },
  ])
})
