import { fail, ok, type Area } from '../../calls'
import { defineState } from '../../state'

const GIVEN = 1
const OWN = 2

interface Phrase {
  id: number
  /** `undefined` for phrases that every account has. */
  account?: number
  content: string
}

export const phrasesOf = defineState((world) =>
  [
    '您好，请问有什么可以帮您？',
    '这款车目前有现车，随时可以到店看车。',
    '方便留个电话吗？我把详细报价发给您。',
    '我们营业到晚上八点，导航到店即可。',
  ].map((content): Phrase => ({ id: world.newId(), content })),
)

/** Quick replies for chats. */
export const calls: Area = (app, world) => {
  const all = phrasesOf(world)
  const ownPhrase = (account: number, id: number) =>
    all.find((phrase) => phrase.id === id && phrase.account === account)

  app.get('communication/getCommonWordsList', ({ account: { id } }) =>
    ok(
      all
        .filter(({ account }) => account === undefined || account === id)
        .map(({ account, ...phrase }) => ({ ...phrase, type: account ? OWN : GIVEN })),
    ),
  )

  app.post('communication/addCommonWord', ({ account, body }) => {
    const content = body.text('content').trim()
    if (!content) return fail('请输入常用语')
    all.push({ id: world.newId(), account: account.id, content })
    return ok()
  })

  app.put('communication/editCommonWord', ({ account, body }) => {
    const phrase = ownPhrase(account.id, body.number('word_id'))
    const content = body.text('content').trim()
    if (!phrase) return fail('常用语不存在')
    if (!content) return fail('请输入常用语')
    phrase.content = content
    return ok()
  })

  app.delete('communication/delCommonWord', ({ account, query }) => {
    const phrase = ownPhrase(account.id, query.number('word_id'))
    if (!phrase) return fail('常用语不存在')
    all.splice(all.indexOf(phrase), 1)
    return ok()
  })
}
