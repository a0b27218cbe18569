import {
  chooseImage as pickImages,
  explainRefusal,
  permission,
  systemInfo,
  type Consent,
  type ChosenImages,
} from '@/runtime/device'
import { showActionSheet } from '@/runtime/ui'

const photo = {
  from: 'camera',
  leave: 'android.permission.CAMERA',
  refused: '无法访问相机',
  advice: '当前无相机访问权限，建议前往系统设置，允许应用访问[权限管理]中的[相机]',
} as const

const album = {
  from: 'album',
  leave: 'android.permission.READ_EXTERNAL_STORAGE',
  refused: '无法访问相册中照片',
  advice: '当前无照片访问权限，建议前往系统设置，允许应用访问[权限管理]中的[读写手机储存]',
} as const

/** Never resolves: the waiting page stays as it is. */
const quietEnd = () => new Promise<never>(() => undefined)

const offerSettings = (title: string, content: string) =>
  void explainRefusal({ title, content, openSettings: () => upload.gotoAppPermissionSetting() })

export const upload = {
  gotoAppPermissionSetting: () => permission.openSettings(),

  requestAndroidPermission: (name: string): Promise<Consent | { code: unknown; message: unknown }> =>
    permission
      .request(name)
      .catch((failure?: { code?: unknown; message?: unknown }) => ({ code: failure?.code, message: failure?.message })),

  /**
   * Lets the user take a photo or pick up to `count` pictures. Never resolves if they cancel the sheet or, on
   * Android, deny access.
   */
  async chooseImage(count = 9): Promise<ChosenImages> {
    const source = [photo, album][await showActionSheet({ items: ['拍摄', '从相册选择'] })]
    if (!source) return quietEnd()
    const pick = () => pickImages({ count, sizeType: ['original', 'compressed'], sourceType: [source.from] })

    if (systemInfo().platform === 'ios') {
      return pick().catch((failure?: { errMsg?: string }) => {
        if (source === photo && failure?.errMsg === 'chooseImage:fail No filming permission') {
          offerSettings(photo.refused, '当前无相机访问权限，建议前往系统设置，允许应用访问[相机]')
        }
        throw failure
      })
    }

    const answer = await upload.requestAndroidPermission(source.leave)
    if (answer === -1) offerSettings(source.refused, source.advice)
    return answer === 1 ? pick() : quietEnd()
  },
}
