import { nth } from '../../sample'
import type { Model } from './models'

const sizes = {
  hatch: { len: 4085, width: 1760, height: 1535, wheelbase: 2600 },
  sedan: { len: 4765, width: 1835, height: 1465, wheelbase: 2725 },
  suv: { len: 4690, width: 1885, height: 1690, wheelbase: 2735 },
  mpv: { len: 5120, width: 1925, height: 1780, wheelbase: 3045 },
}
const levels = { hatch: '小型车', sedan: '紧凑型车', suv: '中型SUV', mpv: '中大型MPV' }
const energies = { petrol: '汽油', electric: '纯电动', hybrid: '插电式混合动力' }

/** In litres; 0 for electric cars. */
export const displacementOf = ({ series, name }: Model) =>
  series.drive === 'electric' ? 0 : name.includes('2.0T') ? 2 : 1.5

export const seatsOf = ({ form }: Model) => (form === 'mpv' ? 7 : 5)

type Group = Record<string, [label: string, value: string | number]>

const group = (items: Group) => ({
  format: Object.fromEntries(Object.entries(items).map(([key, [label]]) => [key, label])),
  data: Object.fromEntries(Object.entries(items).map(([key, [, value]]) => [key, `${value}`])),
})

/** Technical data of a model. Higher versions have more standard equipment. */
export function parametersOf(model: Model) {
  const { brand, series, form, id, price } = model
  const { drive } = series
  const size = sizes[form]
  const more = (series.id * 7) % 60
  const version = id % 10
  const from = (least: number) => (version >= least ? '●' : '')
  const litres = displacementOf(model)
  const isElectric = drive === 'electric'
  const power = 110 + more + version * 25

  const engine = {
    model: ['发动机型号', `${nth(['MF', 'QT', 'RH'], series.id)}${litres * 10}T`],
    displacement: ['排量(L)', litres],
    power: ['最大功率(kW)', power],
    torque: ['最大扭矩(N·m)', power * 2],
    intake: ['进气形式', '涡轮增压'],
    emission: ['环保标准', '国六'],
  } satisfies Group
  const motor = {
    type: ['电机类型', '永磁同步'],
    power: ['电动机总功率(kW)', power + 40],
    range: ['纯电续航里程(km)', /\d+(?=km)/.exec(model.name)?.[0] ?? ''],
    powerconsumption: ['百公里耗电量(kWh)', (12 + more / 20).toFixed(1)],
  } satisfies Group

  return {
    pinpai_name: brand.name,
    levelName: levels[form],
    energy_type: energies[drive],
    trans_case: isElectric ? '固定齿比' : '7挡双离合',
    max_speed: 175 + version * 10,
    oil_consumption: isElectric ? '' : (drive === 'hybrid' ? 1.6 : 5.9 + version * 0.6 + more / 100).toFixed(2),
    ...size,
    len: size.len + more,
    fronttrack: size.width - 265,
    reartrack: size.width - 260,
    info: {
      ...(!isElectric && { engine: group(engine) }),
      ...(drive !== 'petrol' && { motor: group(motor) }),
      body: group({
        doors: ['车门数(个)', form === 'sedan' ? 4 : 5],
        seats: ['座位数(个)', seatsOf(model)],
        weight: ['整备质量(kg)', 1280 + more * 8 + version * 45],
        trunk: ['后备厢容积(L)', 380 + more * 2],
      }),
      chassisbrake: group({
        drive: ['驱动方式', model.name.includes('四驱') ? '适时四驱' : '前置前驱'],
        front: ['前悬架类型', '麦弗逊式独立悬架'],
        rear: ['后悬架类型', price > 150000 ? '多连杆独立悬架' : '扭力梁非独立悬架'],
        brake: ['驻车制动类型', '电子驻车'],
      }),
      wheel: group({ size: ['轮胎规格', version ? '225/50 R18' : '215/55 R17'], spare: ['备胎规格', '非全尺寸'] }),
      safe: group({
        airbags: ['主/副驾驶座安全气囊', '●'],
        side: ['前排侧气囊', from(0)],
        curtain: ['侧安全气帘', from(1)],
        pressure: ['胎压监测', '●'],
        lane: ['车道保持', from(1)],
        brakeHelp: ['主动刹车', from(1)],
      }),
      drivingauxiliary: group({
        camera: ['倒车影像', '●'],
        around: ['360度全景影像', from(1)],
        cruise: ['自适应巡航', from(1)],
        parking: ['自动泊车', from(2)],
      }),
      doormirror: group({ roof: ['全景天窗', from(1)], trunk: ['电动后备厢', from(2)], fold: ['后视镜电动折叠', '●'] }),
      light: group({ low: ['近光灯', 'LED'], high: ['远光灯', 'LED'], auto: ['自动头灯', '●'] }),
      internalconfig: group({ wheel: ['多功能方向盘', '●'], head: ['抬头显示', from(2)], key: ['无钥匙启动', '●'] }),
      seat: group({
        material: ['座椅材质', version ? '真皮' : '织物'],
        electric: ['主驾驶座电动调节', from(1)],
        heating: ['前排座椅加热', from(1)],
        airing: ['前排座椅通风', from(2)],
      }),
      aircondrefrigerator: group({ auto: ['自动空调', '●'], rear: ['后排出风口', from(0)], fridge: ['车载冰箱', ''] }),
      entcom: group({
        screen: ['中控屏尺寸(英寸)', version ? 14.6 : 12.3],
        phone: ['手机互联', '●'],
        voice: ['语音控制', '●'],
      }),
    },
  }
}
