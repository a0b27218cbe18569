import { shallowReactive } from 'vue'

export type Outcome = 'success' | 'cancel' | 'failure'

export const outcomes: Partial<Record<Outcome, string>> = { success: '成功', cancel: '取消', failure: '失败' }

export interface OutsideQuestion {
  title: string
  /** In yuan. */
  amount?: string
  /** Address of the picture that would be handed over. */
  picture?: string
  /** Label → text, in this order; what is empty isn't shown. */
  details?: Record<string, string | number | undefined>
  /** Other words on the buttons; with them only the named ones stand there. */
  outcomes?: Partial<Record<Outcome, string>>
}

interface Asked extends OutsideQuestion {
  answer: (outcome: Outcome) => void
}

export const outside = shallowReactive<Asked[]>([])

/**
 * What only a phone with a shop account can do: the person sees what would be handed over and says how it ended.
 * Demonstrations and tests answer the same sheet.
 */
export function askOutside(question: OutsideQuestion): Promise<Outcome> {
  return new Promise((resolve) => {
    const asked: Asked = {
      ...question,
      answer(outcome) {
        const at = outside.indexOf(asked)
        if (at >= 0) outside.splice(at, 1)
        resolve(outcome)
      },
    }
    outside.push(asked)
  })
}

export interface Done {
  errMsg: string
}

/** Answers as a phone does: a success says so, everything else rejects with its code. */
export async function mustSucceed(
  question: OutsideQuestion,
  name: string,
  codes = { cancel: -2, failure: -1 },
): Promise<Done> {
  const outcome = await askOutside(question)
  if (outcome === 'success') return { errMsg: `${name}:ok` }
  throw { errCode: codes[outcome], errMsg: `${name}:fail${outcome === 'cancel' ? ' cancel' : ''}` }
}
