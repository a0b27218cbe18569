import { shallowReactive } from 'vue'

export type Outcome = 'success' | 'cancel' | 'failure'

export const outcomes: Partial<Record<Outcome, string>> = { success: '成功', cancel: '取消', failure: '失败' }

export interface Simulation {
  title: string
  /** In yuan. */
  amount?: string
  /** URL of the picture to pass on. */
  picture?: string
  /** Texts by label, in this order. Empty ones are hidden. */
  details?: Record<string, string | number | undefined>
  /** Texts of the buttons. If set, only these buttons are shown. */
  outcomes?: Partial<Record<Outcome, string>>
}

interface Asked extends Simulation {
  answer: (outcome: Outcome) => void
}

export const simulations = shallowReactive<Asked[]>([])

/**
 * Simulates what only a phone can do, such as a payment. A sheet shows the data that would be passed on, and the user
 * chooses the outcome. Demonstrations and tests use the same sheet.
 */
export function simulate(question: Simulation): Promise<Outcome> {
  return new Promise((resolve) => {
    const asked: Asked = {
      ...question,
      answer(outcome) {
        const at = simulations.indexOf(asked)
        if (at >= 0) simulations.splice(at, 1)
        resolve(outcome)
      },
    }
    simulations.push(asked)
  })
}

export interface Done {
  errMsg: string
}

/** Answers as a phone would: resolves on success, otherwise rejects with an error code. */
export async function simulateCall(
  question: Simulation,
  name: string,
  codes = { cancel: -2, failure: -1 },
): Promise<Done> {
  const outcome = await simulate(question)
  if (outcome === 'success') return { errMsg: `${name}:ok` }
  throw { errCode: codes[outcome], errMsg: `${name}:fail${outcome === 'cancel' ? ' cancel' : ''}` }
}
