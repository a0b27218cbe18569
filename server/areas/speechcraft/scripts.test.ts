// @vitest-environment node
import { expect, test } from 'vitest'
import { createWorld } from '../../create-world'
import { startServer } from '../../index'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'

const script = { title: '问候', brief: '', content: '您好' }

test('scripts can be changed only by their owner, and a group only deleted when empty', async () => {
  const world = createWorld()
  const server = await startServer({ world })
  const messageFor = async (phone: string, method: string, path: string, body?: object) => {
    const { code, message } = await request(server, phone, `speechcraft/${path}`, body, method)
    return code === 0 ? 'done' : message
  }

  // Groups 1 to 3 are the platform's, 4 and 5 the store's, 6 is the boss's own.
  const cases: [phone: string, method: string, path: string, body: object | undefined, message: string][] = [
    [phoneOf.boss, 'POST', 'add', { ...script, groupID: 1 }, '模板话术不能修改'],
    [phoneOf.boss, 'DELETE', 'del?id=1', undefined, '模板话术不能修改'],
    [phoneOf.salesperson, 'POST', 'add', { ...script, groupID: 4 }, '只有店总可以修改企业话术'],
    [phoneOf.salesperson, 'POST', 'addGroup', { name: '试驾', type: 2 }, '只有店总可以修改企业话术'],
    [phoneOf.salesperson, 'POST', 'add', { ...script, groupID: 6 }, '请选择分组'],
    [phoneOf.provider, 'GET', 'getInfo?type=2&id=6', undefined, '该话术已被删除'],
    [phoneOf.boss, 'POST', 'add', { ...script, groupID: 4, content: '好'.repeat(501) }, '话术内容最多500个字'],
    [phoneOf.boss, 'DELETE', 'delGroup?id=5', undefined, '该分组还有1条话术，请先删除或移到其他分组'],
    [phoneOf.boss, 'PUT', 'edit', { ...script, id: 7, groupID: 4 }, 'done'],
    [phoneOf.boss, 'DELETE', 'delGroup?id=5', undefined, 'done'],
    [phoneOf.salesperson, 'POST', 'addGroup', { name: '试驾', type: 3 }, 'done'],
  ]
  for (const [phone, method, path, body, message] of cases)
    expect([path, await messageFor(phone, method, path, body)]).toEqual([path, message])
  await server.close()
})
