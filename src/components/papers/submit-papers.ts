import { supplementPapers } from '@/calls/home'
import { useConfirm } from '@/forms/confirm'
import { usePagePictures } from '@/forms/pictures'
import type { FieldError } from '@/model/missing'
import type { Answer } from '@/runtime/answer'
import { switchTab } from '@/runtime/pages'
import { showToast } from '@/runtime/ui'
import { useJuser } from '@/store'
import { forgetSteps } from '../onboarding/step'

interface Papers<Data> {
  call: (papers: Data) => Promise<Answer<unknown>>
  data: Data
  check?: () => FieldError | undefined
  /** Asks for confirmation first, as an active account has to be reviewed again. */
  question?: string
  /** Shown instead of the server's message. */
  thanks?: string
  /** Milliseconds until the page closes. */
  wait?: number
  reload?: boolean
  then: 'back' | 'start'
}

/** Submits papers for review. */
export function useSubmitPapers<Data>({
  call,
  data,
  check,
  question,
  thanks,
  wait = 1000,
  reload = false,
  then,
}: Papers<Data>) {
  const account = useJuser()
  const pictures = usePagePictures()

  return useConfirm(question ? { content: question } : undefined, () => call(data), {
    loading: question ? true : undefined,
    check: () => pictures.error() ?? check?.(),
    toast: thanks ? undefined : ({ message }) => message,
    onDone() {
      forgetSteps()
      if (thanks) showToast({ title: thanks, duration: wait })
      if (reload) void account.JupdateUserInfo()
    },
    wait,
    leave: then === 'back' ? 1 : () => void switchTab('/pages/main/message/message'),
  })
}

export const SUPPLEMENT = {
  call: supplementPapers,
  thanks: '信息提交成功，审核后可正常使用APP。',
  then: 'start',
} as const
