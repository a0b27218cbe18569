import { expect, test, vi } from 'vitest'
import { groupsOf } from '@/runtime/ui/groups'
import { blankPost, CIRCLE_FOLD, dayAge, foldPosts, postDay, postFrom, postText } from './post'

test('shows the text of a post as typed', () => {
  const texts = [
    ['好车&amp;#128077;', '好车👍'],
    ['好车&#128077;', '好车👍'],
    ['试驾&amp;置换 <b>现车</b>', '试驾&置换 <b>现车</b>'],
    ['Examp;le', 'Exle'],
    ['&#99999999; &#60;b&#62;', '&#99999999; &#60;b&#62;'],
  ]
  for (const [sent, shown] of texts) expect(postText(postFrom({ id: 1, content: sent }))).toBe(shown)
})

test('collapses posts above 100 characters (an emoji counts as nine) or ten lines', () => {
  const texts = [
    '好'.repeat(100),
    '好'.repeat(101),
    `${'好'.repeat(92)}&amp;#128077;`,
    '1\n'.repeat(10),
    '1\n'.repeat(11),
  ]
  const posts = foldPosts(
    texts.map((content) => postFrom({ content })),
    CIRCLE_FOLD,
  )
  expect(posts.map(({ isEllipsis }) => isEllipsis)).toEqual([false, true, true, false, true])
})

test('groups posts by day, across pages', () => {
  const at = (time: string) => ({ ...blankPost, createtime: new Date(time).getTime() / 1000 })
  const posts = ['2026-05-05T09:00', '2026-05-04T20:00', '2026-05-05T00:10'].map(at)
  expect(groupsOf(posts, postDay).map(({ title, rows }) => [title, rows.length])).toEqual([
    ['2026-05-05', 2],
    ['2026-05-04', 1],
  ])
  vi.setSystemTime('2026-05-05T07:00')
  expect(['2026-05-05', '2026-05-04', '2026-04-28'].map((day) => dayAge(day, Date.now()))).toEqual([
    '今天',
    '1天前',
    '1周前',
  ])
  vi.useRealTimers()
})
