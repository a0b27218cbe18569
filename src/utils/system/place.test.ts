import { beforeEach, expect, test, vi } from 'vitest'
import { modals, notice, sheets } from '@/runtime/ui/feedback'
import { getLocation, openAppMap } from './place'

const phone = vi.hoisted(() => {
  const phone = {
    platform: 'android',
    installed: [''],
    opened: [''],
    systemInfo: () => ({ platform: phone.platform }),
    isAppInstalled: ({ packageName }: { packageName: string }) => phone.installed.includes(packageName),
    async openAddress(address: string) {
      phone.opened.push(address)
      if (phone.installed.length === 0) throw new Error('no such app')
    },
    getLocation: () => Promise.reject({ errCode: 22 }),
    openLocationSettings: vi.fn(),
  }
  window.phone = phone
  return phone
})

const baidu = 'com.baidu.BaiduMap'
const amap = 'com.autonavi.minimap'
const target = { lat: '31.2', lng: '121.5', address: '沪青平公路 8号', source: '沐弗车商' }
const encodedAddress = '%E6%B2%AA%E9%9D%92%E5%B9%B3%E5%85%AC%E8%B7%AF%208%E5%8F%B7'
const encodedSource = '%E6%B2%90%E5%BC%97%E8%BD%A6%E5%95%86'
const settled = () => new Promise((resolve) => setTimeout(resolve))

beforeEach(() => {
  Object.assign(phone, { platform: 'android', installed: [], opened: [] })
  modals.splice(0)
})

test.each([
  [
    'android',
    [amap],
    undefined,
    `androidamap://viewMap?sourceApplication=${encodedSource}&poiname=${encodedAddress}&lat=31.2&lon=121.5&dev=0`,
  ],
  [
    'android',
    [baidu],
    undefined,
    `baidumap://map/marker?location=31.2,121.5&title=${encodedAddress}&src=${encodedSource}`,
  ],
  ['android', [baidu, amap], 0, 'baidumap://map/marker?location=31.2,121.5&title=沪青平公路 8号&src=沐弗车商'],
  ['android', [baidu, amap], -1, undefined],
  ['ios', [baidu], 0, `https://maps.apple.com/?q=${encodedAddress}&ll=31.2,121.5&spn=0.008766,0.019441`],
  [
    'ios',
    [baidu],
    2,
    `iosamap://viewMap?sourceApplication=${encodedSource}&poiname=${encodedAddress}&lat=31.2&lon=121.5&dev=0`,
  ],
])('on %s with %j, choice %s', async (platform, installed, choice, link) => {
  Object.assign(phone, { platform, installed })
  const done = openAppMap(target)
  if (choice !== undefined) sheets[0]?.answer(choice)
  await done
  expect(phone.opened).toEqual(link ? [link] : [])
  expect([sheets.length, modals.length]).toEqual([0, 0])
})

test('a target without coordinates opens no map', async () => {
  await openAppMap({ ...target, lat: '', lng: '' })
  expect([phone.opened, notice.value?.title]).toEqual([[], '暂无位置'])
})

test('a phone without a map app says so', async () => {
  await openAppMap(target)
  expect([phone.opened, modals[0]?.options.content]).toEqual([[], '本机未安装可用地图应用'])

  modals.splice(0)
  phone.platform = 'ios'
  const done = openAppMap(target)
  sheets[0]?.answer(1)
  await done
  expect(modals[0]?.options.content).toBe('本机未安装指定的地图应用')
})

test('without permission for the position, the settings are offered and the page is told at once', async () => {
  await expect(getLocation()).rejects.toEqual({ errCode: 22 })
  expect(modals[0]?.options.title).toBe('无法访问位置信息')
  modals[0]?.answer('confirm')
  await settled()
  expect(phone.openLocationSettings).toHaveBeenCalled()
})
