import { computed, reactive, shallowRef } from 'vue'
import { carInfo } from '@/calls/car'
import { advanceQuota } from '@/calls/receiveOrder'
import { $Helper } from '@/common/Helper'
import type { Fact } from '@/model/facts'
import { blankForm, blankQuota, proofKinds, type AttachmentKind, type ProofKind } from '@/model/receiveOrder'
import { dataOf } from '@/runtime/answer'
import { onChoice } from '@/runtime/bus'
import { compressImage, waitingPhotos } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { uploadPhotos } from '@/store/photoUploads'
import { showTips } from '@/utils/system'
import { priceFormat } from '@/utils/system/price'
import { formVariants } from './form-variants'

export type CardSide = 'idcard_front' | 'idcard_reverse'

const sides: Record<CardSide, AttachmentKind> = { idcard_front: 'idCardFront', idcard_reverse: 'idCardReverse' }
const isProof = (field: CardSide | ProofKind): field is ProofKind => !(field in sides)

/** The most photos that phones let users choose at once. */
const MAX_PHOTOS_AT_ONCE = 9

/** The form for a car order through headquarters, new or existing. */
export function useOrderForm(kind: keyof typeof formVariants) {
  const variant = formVariants[kind]
  const page = usePage()
  const form = reactive(blankForm())
  const isModelLoading = shallowRef(false)
  /** Number of selections whose photos are still being compressed. */
  const selectionsInProgress = shallowRef(0)
  /** Message while something is still loading; empty once the order can be submitted. */
  const loadingMessage = computed(() => {
    if (isModelLoading.value) return '车型信息加载中，请稍候'
    return selectionsInProgress.value > 0 ? '照片处理中，请稍候' : ''
  })
  let lastRequestId = 0

  /** Ignores the model that is loading, as another one was typed or the change was cancelled. */
  function dropModel() {
    lastRequestId++
    isModelLoading.value = false
  }

  async function takeModel(id: number) {
    const requestId = ++lastRequestId
    isModelLoading.value = true
    const answer = await page.whenVisible(carInfo(`${id}`))
    // Another model has been chosen or typed meanwhile.
    if (requestId !== lastRequestId) return
    isModelLoading.value = false
    if ('failed' in answer) return answer.isShown || showTips(answer.failed)
    const { seats_num, displacement } = answer.data
    Object.assign(form, {
      is_custom_car_model: 0,
      chexingInfo: answer.data,
      seats_num,
      displacement,
      ...(!variant.keepsColours && { carxing_appearance: '', carxing_interior: '' }),
    })
  }

  onChoice('singleForm', ({ chexing_id }) => void (chexing_id && takeModel(chexing_id)))
  onChoice('inputModel', (typed) => {
    dropModel()
    Object.assign(form, { is_custom_car_model: 1, inputModelInfo: typed })
  })
  onChoice('chooseCarExterior', ({ name }) => (form.carxing_appearance = name))
  onChoice('chooseCarInteriorsStyle', ({ name }) => (form.carxing_interior = name))

  async function choose(field: CardSide | ProofKind) {
    const count = isProof(field) ? Math.min(MAX_PHOTOS_AT_ONCE, variant.max - form[field].length) : 1
    const chosen = await $Helper.upload.chooseImage(count).catch(() => undefined)
    if (!chosen) return
    selectionsInProgress.value++
    try {
      const names: string[] = []
      for (const path of chosen.tempFilePaths)
        names.push(
          await waitingPhotos.keep(variant.quality ? await compressImage({ path, quality: variant.quality }) : path),
        )
      if (isProof(field)) form[field].push(...names)
      else form[field] = names[0] ?? form[field]
    } catch {
      showTips('照片无法读取，请重新选择')
    } finally {
      selectionsInProgress.value--
    }
  }

  /** Removes photos of a draft that are no longer on the phone. */
  async function dropMissingPhotos() {
    const isThere = async (name: string) => !waitingPhotos.isKept(name) || (await waitingPhotos.path(name)) !== ''
    for (const side of ['idcard_front', 'idcard_reverse'] as const)
      if (form[side] && !(await isThere(form[side]))) form[side] = ''
    for (const proof of proofKinds)
      for (const name of [...form[proof]])
        if (!(await isThere(name))) form[proof] = form[proof].filter((other) => other !== name)
  }

  /** Uploads only photos chosen on this phone: the others are already on the server. */
  function uploadPhotosOf(orderID: number) {
    const cards = (['idcard_front', 'idcard_reverse'] as const).map((side) => ({
      kind: sides[side],
      photo: form[side],
    }))
    const proofs = proofKinds.flatMap((proof) => form[proof].map((photo) => ({ kind: proof, photo })))
    const picked = [...cards, ...proofs].filter(({ photo }) => waitingPhotos.isKept(photo))
    uploadPhotos({ id: orderID, customer_name: form.customer_name }, picked, variant.uploadDelay)
  }

  return { variant, form, loadingMessage, isModelLoading, dropModel, choose, dropMissingPhotos, uploadPhotosOf }
}

/** Shows "--" until the amount has loaded, as it may not be 0. */
const quotaText = (amount: string) => (amount === '' ? '--' : priceFormat(amount))

export const quotaFacts = ({ control_available_quota, self_available_quota }: typeof blankQuota): Fact[] => [
  ['可用门店控款(元)', quotaText(control_available_quota)],
  ['可用自营金融额度(元)', quotaText(self_available_quota)],
]

/** Credit that is available from headquarters. The refresh icon turns for two more seconds after the response. */
export function useQuota() {
  const page = usePage()
  const quota = shallowRef(blankQuota)
  const isRefreshing = shallowRef(false)
  const load = async () => void (quota.value = dataOf(await advanceQuota()) ?? quota.value)

  async function refresh() {
    if (isRefreshing.value) return
    isRefreshing.value = true
    await load()
    page.after(2000, () => (isRefreshing.value = false))
  }
  void load()
  return { quota, isRefreshing, refresh }
}
