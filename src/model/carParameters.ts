import { isRecord } from '@/utils/record'
import { recordLike } from './rows'

/** A model of the catalogue; prices in yuan, displacement in litres. */
export const blankCarInfo = {
  id: 0,
  pinpai_id: 0,
  chexi_id: 0,
  fullname: '',
  price: 0,
  seats_num: 0,
  displacement: 0,
}

export type CarInfo = typeof blankCarInfo

interface ParameterGroup {
  title: string
  items: { label: string; value: string }[]
}

const headings: Record<string, string> = {
  basic: '基本参数',
  structure: '车身',
  body: '车体',
  engine: '发动机',
  motor: '电机',
  gearbox: '变速箱',
  chassisbrake: '底盘制动',
  wheel: '车轮',
  safe: '安全配置',
  drivingauxiliary: '行车辅助',
  doormirror: '门窗/后视镜',
  light: '灯光',
  internalconfig: '内部配置',
  seat: '座椅',
  aircondrefrigerator: '空调/冰箱',
  entcom: '娱乐通讯',
  actualtest: '实际测试',
}

const blankSummary = {
  pinpai_name: '',
  levelName: '',
  energy_type: '',
  trans_case: '',
  max_speed: '',
  oil_consumption: '',
  len: '',
  width: '',
  height: '',
  wheelbase: '',
  fronttrack: '',
  reartrack: '',
}

const group = (key: string, items: [label: string, value: unknown][]): ParameterGroup => ({
  title: (Object.hasOwn(headings, key) && headings[key]) || '其它',
  items: items.map(([label, value]) => ({
    label,
    value: value === undefined || value === null || value === '' || Number(value) === 0 ? '-' : String(value),
  })),
})

/** Colours of the car whose parameters are shown. */
export const blankCarColours = { colorName: '', interiorColorName: '' }

/** Parameters of a model: the basics, the dimensions, then the server's groups. */
export function parametersFrom(sent: unknown, colours = blankCarColours): ParameterGroup[] {
  const car = recordLike(blankSummary, sent)
  const info = isRecord(sent) && isRecord(sent.info) ? sent.info : {}
  const groups = Object.entries(info).flatMap(([key, given]) =>
    isRecord(given) && isRecord(given.format)
      ? [{ key, format: given.format, data: isRecord(given.data) ? given.data : {} }]
      : [],
  )
  const valueIn = (wanted: string, name: string) => groups.find(({ key }) => key === wanted)?.data[name]

  return [
    group(
      'basic',
      Object.entries({
        厂商: car.pinpai_name,
        级别: car.levelName,
        发动机: valueIn('engine', 'model'),
        能源类型: car.energy_type,
        变速箱: car.trans_case,
        '最高(km/h)': car.max_speed,
        '工信部综合油耗(L/100km)': car.oil_consumption,
        百公里耗电量: valueIn('motor', 'powerconsumption'),
        外观颜色: colours.colorName,
        内饰颜色: colours.interiorColorName,
      }),
    ),
    group(
      'structure',
      Object.entries({
        '长度[mm]': car.len,
        '宽度[mm]': car.width,
        '高度[mm]': car.height,
        '轴距[mm]': car.wheelbase,
        '前轮距[mm]': car.fronttrack,
        '后轮距[mm]': car.reartrack,
      }),
    ),
    ...groups.map(({ key, format, data }) => {
      const named = Object.entries(data).filter(([name]) => Object.hasOwn(format, name) && format[name])
      return group(
        key,
        named.map(([name, value]) => [String(format[name]), value]),
      )
    }),
  ]
}
