import { missing } from './missing'

/** A store's profile, as edited by its boss. */
export interface StoreProfile extends StorePhotos {
  name: string
  phone: string
  addr_province: string
  addr_city: string
  addr_area: string
  addr_detail: string
  jieshao_str: string
  shop_head_image: string
}

export interface StorePhotos {
  collect_zhenmen_image: string
  collect_jiewai_image: string
  collect_qiantai_image: string
  /** Up to three URLs, separated by commas. */
  collect_zhanche_images: string
  collect_qiatan_image: string
  collect_yuangong_image: string
}

/** First step of the form, passed on to the second. */
export interface ProfileForm {
  shopname: string
  shopphone: string
  addr_province: string
  addr_city: string
  addr_area: string
  /** Province, city and district as one text. */
  addr: string
  addr_detail: string
  remark: string
  shop_head_image: string
}

export function profileForm(store?: StoreProfile | null): ProfileForm {
  const region = [store?.addr_province ?? '', store?.addr_city ?? '', store?.addr_area ?? ''] as const
  return {
    shopname: store?.name ?? '',
    shopphone: store?.phone ?? '',
    addr_province: region[0],
    addr_city: region[1],
    addr_area: region[2],
    addr: region.join(''),
    addr_detail: store?.addr_detail ?? '',
    remark: store?.jieshao_str ?? '',
    shop_head_image: store?.shop_head_image ?? '',
  }
}

/** Only changed fields, so that the others keep the server's current values. */
export function profileChanges(form: ProfileForm, store?: StoreProfile | null): Partial<ProfileForm> {
  const before = new Map(Object.entries(profileForm(store)))
  return Object.fromEntries(Object.entries(form).filter(([field, value]) => before.get(field) !== value))
}

const required = {
  shopname: '请输入门店名称',
  shopphone: '请输入门店电话',
  addr: '请选择所在区域',
  addr_detail: '请输入详细地址',
} as const

/** Message for a missing field, in the whole form or in one field. */
export const profileError = (form: ProfileForm, field?: keyof typeof required) =>
  missing(form, field ? { [field]: required[field] } : required)

/** Request body of both steps. */
export const storeProfile = (form: ProfileForm, photos: StorePhotos): StoreProfile => ({
  name: form.shopname,
  phone: form.shopphone,
  addr_province: form.addr_province,
  addr_city: form.addr_city,
  addr_area: form.addr_area,
  addr_detail: form.addr_detail,
  jieshao_str: form.remark,
  shop_head_image: form.shop_head_image,
  ...photos,
})
