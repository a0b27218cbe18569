import { ok, type Area } from '../calls'
import type { World } from '../world'

/** The newest version of the app, as the platform announces it. */
export const release = () => ({ version: '2.5.6', content: '', downloadUrl: '', to_update: false })

/** What the platform tells every app: settings, its officers, what is new. */
export const platform: Area = (app, world) => {
  app.open.get('/apishop/index/getSystemConfig', ({ origin }) => ok(settings(world, origin)))
}

function settings(world: World, origin: string) {
  const document = (name: string) => `${origin}/uploads/documents/${name}.html`
  const newest = world.part(release)
  return {
    app_version: newest,
    version: { ios_newversion: newest.version, android_newversion: newest.version },
    bank: { bank: '杭州拱墅支行', number: '6222001202600001', username: '沐弗科技有限公司' },
    guaranteeDeposit: '2000',
    bigArea: ['华东区', '华南区', '华中区', '华北区', '西南区', '西北区', '东北区'].map((name, i) => ({
      name,
      value: i + 1,
    })),
    carAttributes: ['轿车', 'SUV', 'MPV', '跑车', '皮卡', '面包车'].map((title, i) => ({
      title,
      value: i + 1,
      url: '',
      select_url: '',
    })),
    insurance: ['裸车', '交强险', '店保'].map((name, value) => ({ name, value })),
    customer_service_link: document('service'),
    privacyPolicyUrl: document('privacy'),
    userAgreementUrl: document('agreement'),
    transactionAgreementUrl: document('transaction'),
    activityRulesUrl: document('rules'),
    copyrightInformationUrl: document('copyright'),
  }
}
