import { ok, type Area } from '../../calls'

const standards = ['国六b', '国六', '国五', '国四', '国三', '国二', '新能源']

export const calls: Area = (app) => {
  app.get('index/emissionStandard', () => ok(standards.map((name) => ({ name, value: name }))))
}
