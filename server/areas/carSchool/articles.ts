import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { articleTexts, type ArticleText } from './texts'

export const categories = [
  { id: 11, name: '新手入门' },
  { id: 14, name: '获客技巧' },
  { id: 12, name: '成交话术' },
  { id: 13, name: '政策解读' },
]

interface Comment {
  id: number
  account_id: number
  content: string
  create_time: number
  /** Account ids. */
  likes: Set<number>
}

const tags: [sign: RegExp, (text: string) => string][] = [
  [/^# /, (text) => `<h3>${text}</h3>`],
  [/^\d+\. /, (text) => `<ol><li>${text}</li></ol>`],
  [/^- /, (text) => `<ul><li>${text}</li></ul>`],
  [/^> /, (text) => `<blockquote>${text}</blockquote>`],
  [/^!/, (text) => `<p><img src="${text}"></p>`],
]

function lineOf(line: string): string {
  const [sign, write] = tags.find(([sign]) => sign.test(line)) ?? []
  return sign && write ? write(line.replace(sign, '')) : `<p>${line}</p>`
}

const markupOf = (text: string) =>
  text
    .trim()
    .split('\n')
    .map((line) => lineOf(line.trim()))
    .join('')
    .replace(/<\/(ol|ul)><\1>/g, '')

const jumps = {
  web: { jump_type: 'url', jump_address: '/uploads/documents/article-146.html' },
  app: {
    jump_type: 'intent',
    jump_address: 'com.example.course',
    jump_address_ios: 'course://',
    jump_address_noapp: 'https://example.com/course/android',
    jump_address_noapp_ios: 'https://example.com/course/ios',
  },
}

const remarks = [
  '照着做了一周，到店多了六位 &#128077;',
  '写得很实在，已经转给全店的同事了。',
  '第二步最有用，老客户真的愿意介绍朋友。',
  '请问小县城也适用吗？',
  '收藏了，周会上一起学。',
  '终于有人把这个讲清楚 &#128079;&#128079;',
]

function article(
  world: World,
  { category, title, lead, cover, icon, recommended, jump, text }: ArticleText,
  at: number,
) {
  const readers = world.accounts.filter(({ name }) => name)
  const comments = Array.from({ length: (at * 5 + 4) % 7 }, (_, n): Comment => {
    const create_time = world.now() - at * DAY - n * 7 * HOUR - HOUR
    const likes = new Set(readers.slice(0, (n * 3 + at) % 5).map(({ id }) => id))
    return {
      id: world.newId(),
      account_id: nth(readers, at + n * 3).id,
      content: nth(remarks, at + n),
      create_time,
      likes,
    }
  })
  return {
    id: at + 1,
    categoryID: categories.find(({ name }) => name === category)?.id ?? 0,
    article_name: title,
    article_name_icon: at % 4 === 3 ? '' : `/static/sample/tools/${icon}.png`,
    article_fengmian: `/static/sample/articles/${cover}.svg`,
    article_yinyan: lead,
    is_recommend: recommended ? 1 : 0,
    article_content: markupOf(text),
    jump_type: '',
    jump_address: '',
    jump_address_ios: '',
    jump_address_noapp: '',
    jump_address_noapp_ios: '',
    ...(jump && jumps[jump]),
    /** Account ids. Earlier likes are only counted, in `likes_before`. */
    likes: new Set(readers.slice(0, (at * 2) % 9).map(({ id }) => id)),
    likes_before: at === 0 ? 12_339 : 40 - at * 3,
    share_num: 96 - at * 7,
    comments,
  }
}

/** The platform's articles for dealers, newest first. */
export const articlesOf = defineState((world) => articleTexts.map((text, index) => article(world, text, index)))

export type Article = ReturnType<typeof articlesOf>[number]
