import { ok, paged, type Area } from '../../calls'
import { codePicture } from '../../codes'
import { accountField } from '../../common-events'
import { posterTexts } from '../../materials'
import { phoneOf } from '../../people'
import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { countEvents } from './tracking'

/** Text to send with a poster, by category. */
const invitations: Record<string, string> = {
  新车推荐: '实车就在店里，想看哪台提前说一声，我把车开到门口等您。扫码就能找到我和门店地址。',
  限时特惠: '名额不多，想要的朋友扫码告诉我，我先帮您留着，到店再定也来得及。',
  以旧换新: '旧车什么情况都可以先问，发我车型和公里数，当天给您报价。',
  金融方案: '告诉我您的预算，十分钟算清首付和月供，合不合适您说了算。',
  用车知识: '用车有不明白的随时问我，不买车也欢迎。&#128663;',
  节日问候: '祝您和家人一切顺利，出门平安！&#128663;',
}

export const posterCategories = Object.keys(invitations).map((name, index) => ({ id: index + 1, name }))

interface Poster {
  id: number
  name: string
  image: string
  content: string
  category: { id: number; name: string }
  createtime: number
  click_num: number
  share_num: number
}

/** The platform's posters for stores, newest first in each category. */
export const postersOf = defineState((world): Poster[] =>
  posterTexts.flatMap(({ file, category: name, title, line }, index) => {
    const category = posterCategories.find((category) => category.name === name)
    if (!category) return []
    const place = index % 10
    return {
      id: 7001 + index,
      name: title,
      image: `/static/sample/posters/${file}`,
      content: `${title}：${line.replaceAll(' ', '，')}。${invitations[name]}`,
      category,
      createtime: world.now() - place * (place + 1) * DAY - category.id * HOUR,
      click_num: 120 + ((index * 397) % 900),
      share_num: 12 + ((index * 53) % 140),
    }
  }),
)

/** Views of posters that employees have sent to customers. */
export const posterViewsOf = defineState((world: World) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const staff = world.accounts.filter((account) => account.shop_id === shop_id)
  return Array.from({ length: 90 }, (_, index) => ({
    poster: nth(postersOf(world), index * 7).id,
    shop_id,
    sub_account_id: nth(staff, index * index).id,
    time: world.now() - (index * 17 + 2) * HOUR,
  }))
})

/** Adds the recorded views and shares to those of the sample data. */
export const counted = (world: World, poster: Poster) => ({
  ...poster,
  click_num:
    poster.click_num +
    countEvents(world, ['60007'], 'haibao_id', poster.id) +
    posterViewsOf(world).filter((view) => view.poster === poster.id).length,
  share_num: poster.share_num + countEvents(world, ['60008', '60009'], 'haibao_id', poster.id),
})

export const calls: Area = (app, world) => {
  app.get('shop/posterList', ({ query }) => {
    const rows = postersOf(world)
      .filter(({ category }) => category.id === query.number('classifyID'))
      .map((poster) => counted(world, poster))
    rows.sort((a, b) => (query.number('sort') === 2 ? b.click_num - a.click_num : b.createtime - a.createtime))
    return ok(paged(rows, query))
  })

  app.get('shop/getPosterQrcode', ({ account }) =>
    ok({
      qrcode_path: codePicture(
        world,
        `poster-${account.id}`,
        `mvrshopapp://open?type=poster&shopID=${account.shop_id}&id=${account.id}`,
      ),
    }),
  )

  world.simulatedEvents.push({
    name: 'viewPoster',
    label: '客户打开员工分享的海报',
    fields: [accountField, { name: 'poster', label: '海报编号（可留空）' }],
    run(input) {
      const { id: sub_account_id, shop_id } = world.requireAccount(input.text('account'))
      const poster = input.number('poster', postersOf(world)[0]?.id)
      posterViewsOf(world).push({ poster, shop_id, sub_account_id, time: world.now() })
    },
  })
}
