import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import type { Answer } from '@/runtime/answer'
import { storage } from '@/runtime/device'
import { currentRoute, pressBack, relaunch } from '@/runtime/pages'
import { openForm } from '@/runtime/pages/page.fixture'
import { modals } from '@/runtime/ui/feedback'
import { JCheckFormHistory, JSetFormHistory } from '@/utils/Jtools/drafts'
import { pendingWrites } from '@/utils/request'
import { useDraft, useEdit, useSensitiveForm, useLeaveGuard, type FormDraft } from './draft'
import { usePictures } from './pictures'
import { useSubmit } from './submit'

const KEEP = '是否保存后退出？'
const LOSE = '内容尚未保存，确定退出？'

const empty = () => ({ name: '', price: 12, photos: [] as string[] })
type Form = ReturnType<typeof empty>

const kinds = {
  new: (form: Form) => useDraft('clueForm', form),
  'new, for a customer': (form: Form) => useDraft('clueForm', form, { of: '13911112222' }),
  edit: useEdit,
  'without a draft': useLeaveGuard,
} satisfies Record<string, (form: Form) => FormDraft>

/** `record` is what the server returns for an edited record. */
async function open(kind: keyof typeof kinds, record?: Partial<Form>, query = '') {
  const form = reactive(kind.startsWith('new') ? { ...empty(), price: 0 } : empty())
  const { result: draft } = await openForm(() => kinds[kind](form), query)
  if (record) draft.fill(record)
  return { form, draft }
}

const answer = async (given: 'confirm' | 'cancel' | 'back') => {
  modals[0]?.answer(given)
  await Promise.resolve()
  await Promise.resolve()
  await Promise.resolve()
}

beforeEach(async () => {
  await openForm(() => {})
  storage.clear()
})

test.each(Object.keys(kinds) as (keyof typeof kinds)[])(
  'an untouched form closes without a question: %s',
  async (kind) => {
    await open(kind, kind === 'edit' ? { name: '山行' } : undefined)
    pressBack()
    expect([modals.length, currentRoute()]).toEqual([0, '/pages/list'])
    expect(storage.get('JformHistory')).not.toContainEqual(expect.objectContaining({ data: expect.anything() }))
  },
)

test.each([
  ['new', KEEP, 'confirm', '/pages/list', '陈先生'],
  ['new', KEEP, 'cancel', '/pages/list', ''],
  ['new', KEEP, 'back', '/pages/form', '陈先生'],
  ['edit', KEEP, 'confirm', '/pages/list', '陈先生'],
  ['edit', KEEP, 'cancel', '/pages/list', '山行'],
  ['edit', KEEP, 'back', '/pages/form', '陈先生'],
  ['without a draft', LOSE, 'confirm', '/pages/list', ''],
  ['without a draft', LOSE, 'cancel', '/pages/form', '陈先生'],
] as const)('%s, changed: "%s" answered with "%s"', async (kind, question, given, route, next) => {
  const record = kind === 'edit' ? { name: '山行' } : undefined
  const { form } = await open(kind, record)
  form.name = '陈先生'
  pressBack()
  expect([currentRoute(), modals[0]?.options.content]).toEqual(['/pages/form', question])
  await answer(given)
  expect([currentRoute(), modals.length]).toEqual([route, 0])
  expect((await open(kind, record)).form.name).toBe(next)
})

test.each([useEdit, useLeaveGuard, useSensitiveForm])('leaving during a photo upload asks first: %o', async (use) => {
  await openForm(() => {
    use(reactive(empty()))
    const { pictures, picked, send } = usePictures(() => new Promise(() => {}))
    pictures.value = [picked('a.jpg')]
    void send(pictures.value[0]!)
  })
  pressBack()
  expect([currentRoute(), modals.length]).toEqual(['/pages/form', 1])
  await answer('back')
})

/** Ways to lose the page without a question: the session or a notice closes it, or the phone kills the app. */
const ways = { closed: () => relaunch('/pages/list'), dropped: () => window.dispatchEvent(new Event('pagehide')) }
test.each(
  Object.entries(kinds).flatMap(([kind]) =>
    Object.keys(ways).map((way) => [kind, way] as [keyof typeof kinds, keyof typeof ways]),
  ),
)('restores unsaved input after a close without a question: %s, %s', async (kind, way) => {
  const { form } = await open(kind)
  form.name = '陈先生'
  await ways[way]()
  expect((await open(kind)).form.name).toBe('陈先生')
})

test.each([
  ['text restored', '陈先生', () => relaunch('/pages/list'), '陈先生'],
  ['form untouched', '', () => relaunch('/pages/list'), ''],
  ['text discarded', '陈先生', () => (pressBack(), answer('cancel')), ''],
])('after a lost answer, sending again asks first: %s', async (_what, name, end, left) => {
  const answers: Answer<null>[] = [{ failed: '网络连接失败', unconfirmed: 'unsafeToRepeat' }, { data: null }]
  const send = vi.fn(async () => answers.shift())
  async function visit() {
    const form = reactive(empty())
    const { result: save } = await openForm(() => {
      useDraft('clueForm', form)
      return useSubmit(send, { leave: 1 })
    })
    return { form, save }
  }
  const first = await visit()
  first.form.name = name
  first.save.run()
  await vi.waitFor(() => expect(first.save.busy).toBe(false))
  await end()

  const second = await visit()
  expect(second.form.name).toBe(left)
  second.save.run()
  expect([send.mock.calls.length, modals.length]).toEqual([1, 1])
  await answer('confirm')
  await vi.waitFor(() => expect(currentRoute()).toBe('/pages/list'))
  expect(storage.get('JformHistory')).not.toContainEqual(expect.objectContaining({ data: expect.anything() }))
})

test.each<[string, Answer<null>, string]>([
  ['a refusal keeps the draft', { failed: '请输入手机号' }, '陈先生'],
  ['a success clears it', { data: null }, ''],
])('leaving a form while it is being sent asks nothing: %s', async (_how, answered, left) => {
  let respond = (_: Answer<null>) => {}
  const form = reactive(empty())
  const { result: save } = await openForm(() => {
    useDraft('clueForm', form)
    return useSubmit(() => new Promise<Answer<null>>((resolve) => (respond = resolve)), { leave: 1 })
  })
  form.name = '陈先生'
  save.run()
  pressBack()
  expect([currentRoute(), modals.length]).toEqual(['/pages/form', 0])
  pressBack()
  expect([currentRoute(), modals.length]).toEqual(['/pages/list', 0])
  respond(answered)
  await vi.waitFor(() => expect(save.busy).toBe(false))
  expect((await open('new')).form.name).toBe(left)
})

/** The user leaves the first visit while it is sending. The second visit opens before or after the answer. */
test.each<[string, Answer<null>, 'before' | 'after', number]>([
  ['a refusal', { failed: '请输入手机号' }, 'before', 0],
  ['a refusal', { failed: '请输入手机号' }, 'after', 0],
  ['a lost answer', { failed: '网络连接失败', unconfirmed: 'unsafeToRepeat' }, 'before', 1],
  ['a lost answer', { failed: '网络连接失败', unconfirmed: 'unsafeToRepeat' }, 'after', 1],
])('after %s, a retry asks only if the outcome is unknown: %o, reopened %s it', async (_what, late, when, asked) => {
  pendingWrites.add(Symbol('POST'))
  let respond = (_: Answer<null>) => {}
  const send = vi.fn(() => new Promise<Answer<null>>((resolve) => (respond = resolve)))
  const visit = async () => {
    const form = reactive(empty())
    const { result: save } = await openForm(() => {
      useLeaveGuard(form)
      return useSubmit(send, { leave: 1 })
    })
    return { form, save }
  }
  const first = await visit()
  first.form.name = '陈先生'
  first.save.run()
  pressBack()
  pressBack()
  const early = when === 'before' ? await visit() : undefined
  respond(late)
  await vi.waitFor(() => expect(first.save.busy).toBe(false))
  pendingWrites.clear()
  const { form, save } = early ?? (await visit())
  expect(form.name).toBe('陈先生')
  save.run()
  expect([modals.length, send.mock.calls.length]).toEqual([asked, 2 - asked])
  await answer('cancel')
})

test('a kept edit restores only its changed fields, and only for the same record', async () => {
  const { form } = await open('edit', { name: '山行', price: 10, photos: ['a.jpg'] }, '?id=1')
  Object.assign(form, { name: '', photos: ['a.jpg', 'b.jpg'] })
  pressBack()
  await answer('confirm')
  const now = { name: '山行 Pro', price: 11, photos: ['c.jpg'] }
  expect((await open('edit', now, '?id=2')).form).toEqual(now)
  expect((await open('new')).form.name).toBe('')
  const again = await open('edit', now, '?id=1')
  expect(again.form).toEqual({ name: '', price: 11, photos: ['a.jpg', 'b.jpg'] })
  again.draft.discard()
  pressBack()
  expect((await open('edit', now, '?id=1')).form).toEqual(now)
})

test.each(['edit', 'new, for a customer', 'without a draft'] as const)(
  'leaves the general draft of new records alone: %s',
  async (kind) => {
    JSetFormHistory('clueForm', { name: '旧草稿' })
    const { form, draft } = await open(kind)
    expect(form.name).toBe('')
    form.name = '陈先生'
    draft.discard()
    pressBack()
    expect(JCheckFormHistory('clueForm')).toEqual({ name: '旧草稿' })
  },
)

test.each([
  ['from any entry point', '?type=add&source=列表', '?source=详情', {}, '陈先生'],
  ['not for another customer', '?phone=13911112222', '?phone=13911113333', {}, ''],
  ['not for another record of the same customer', '?phone=13911112222&id=1', '?phone=13911112222&id=2', {}, ''],
  ['not for a blank form', '?name=陈先生', '', {}, ''],
  ['after a change of name', '?phone=13911112222&name=陈', '?phone=13911112222&name=陈先生', {}, '陈先生'],
  ['not for another type', '?type=2', '?type=3', {}, ''],
  ['for everybody, with `of: false`', '?id=1', '?id=2', { of: false }, '陈先生'],
] as const)('a draft comes back %s: %s, then %s', async (_whom, query, next, options, left) => {
  const visit = async (query: string) => {
    const form = reactive(empty())
    await openForm(() => useDraft('clueForm', form, options), query)
    return form
  }
  const first = await visit(query)
  first.name = '陈先生'
  await relaunch('/pages/list')
  expect((await visit(next)).name).toBe(left)
})

test('a sent form closes without a question and clears its draft', async () => {
  JSetFormHistory('clueForm', { name: '旧草稿' })
  const { form, draft } = await open('new')
  expect(form.name).toBe('旧草稿')
  draft.discard()
  pressBack()
  expect([currentRoute(), JCheckFormHistory('clueForm')]).toEqual(['/pages/list', null])
})

test.each([
  ['without an earlier draft', null, null],
  ['with an earlier draft', { name: '旧草稿' }, { name: '旧草稿' }],
])('emptying a form drops the new input, but no earlier draft: %s', async (_what, earlier, left) => {
  if (earlier) JSetFormHistory('clueForm', earlier)
  const { form } = await open('new')
  form.name = '陈先生'
  window.dispatchEvent(new Event('pagehide'))
  form.name = ''
  pressBack()
  expect([currentRoute(), JCheckFormHistory('clueForm')]).toEqual(['/pages/list', left])
})

test.each([
  ['prefilled values', null, '山行', '山行'],
  ['nothing if it is blank', null, '', undefined],
  ['the earlier draft if the form was emptied', '旧草稿', '', '旧草稿'],
])('leaving an untouched form with 确认 keeps %s', async (_what, earlier, filled, left) => {
  if (earlier) JSetFormHistory('clueForm', { name: earlier })
  const form = reactive(empty())
  const { result: draft } = await openForm(() => useDraft('clueForm', form, { asksAlways: true }))
  if (earlier) form.name = ''
  else draft.fill({ name: filled })
  pressBack()
  await answer('confirm')
  expect([currentRoute(), JCheckFormHistory('clueForm')]).toEqual([
    '/pages/list',
    left === undefined ? null : expect.objectContaining({ name: left }),
  ])
})

test('keeps the 40 latest edits, and always the drafts of new records', () => {
  JSetFormHistory('clueForm', { name: '旧草稿' })
  for (let id = 1; id <= 50; id++) JSetFormHistory(`/pages/form?id=${id}`, { id })
  JSetFormHistory('/pages/form?id=11', { id: 11 })
  JSetFormHistory('/pages/form?id=51', { id: 51 })
  expect(storage.list('JformHistory')).toHaveLength(41)
  expect([1, 11, 12, 51].map((id) => JCheckFormHistory(`/pages/form?id=${id}`))).toEqual([
    null,
    { id: 11 },
    null,
    { id: 51 },
  ])
  expect(JCheckFormHistory('clueForm')).toEqual({ name: '旧草稿' })
})

test('stores one named entry per form', () => {
  JSetFormHistory('clueForm', { name: '陈先生' })
  JSetFormHistory('khcircleForm', { message: '新车到店' })
  JSetFormHistory('clueForm', null)
  JSetFormHistory('/pages/form?id=1', { name: '山行' })
  JSetFormHistory('/pages/form?id=1', null)
  expect(storage.get('JformHistory')).toEqual([
    { key: 'clueForm', data: null, name: '公海线索、客户管理' },
    { key: 'khcircleForm', data: { message: '新车到店' } },
  ])
})
