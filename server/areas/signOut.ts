import { ok, type Area } from '../calls'

export const calls: Area = (app, world) => {
  app.post('signOut', ({ token }) => {
    world.sessions.delete(token)
    return ok(null, '已退出登录')
  })
}
