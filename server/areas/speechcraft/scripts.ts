import { fail, ok, type Area } from '../../calls'
import type { Fields } from '../../fields'
import type { Account } from '../../records'
import { isBoss } from '../subAccount/rules'
import { scriptsOf, type ScriptGroup } from './sample'

const LONGEST = 500

const ownerAt = ({ shop_id, id }: Account, type: number) => ({ 2: shop_id, 3: id })[type] ?? 0
const isFor = (account: Account, { type, owner }: ScriptGroup) => owner === ownerAt(account, type)

function accessError(account: Account, type: number) {
  if (type !== 2 && type !== 3) return '模板话术不能修改'
  if (type === 2 && !isBoss(account)) return '只有店总可以修改企业话术'
}

const textError = (body: Fields) =>
  body.missing({ title: '请输入标题', content: '请输入话术内容' }) ??
  (body.text('content').length > LONGEST ? `话术内容最多${LONGEST}个字` : undefined)

export const calls: Area = (app, world) => {
  const { groups, scripts } = scriptsOf(world)

  const groupOf = (account: Account, id: number) => groups.find((group) => group.id === id && isFor(account, group))
  const scriptOf = (account: Account, id: number) => {
    const script = scripts.find((one) => one.id === id)
    const group = script && groupOf(account, script.group_id)
    return group && { script, group }
  }
  const groupsOfType = (account: Account, type: number) =>
    groups.filter((group) => group.type === type && isFor(account, group))

  app.get('speechcraft/getList', ({ account, query }) => {
    const keyword = query.text('keyword').trim().toLowerCase()
    const isWanted = (words: string[]) => words.some((word) => word.toLowerCase().includes(keyword))
    return ok(
      groupsOfType(account, query.number('type')).map((group) => ({
        ...group,
        script: scripts.filter(
          ({ group_id, title, brief, content }) => group_id === group.id && isWanted([title, brief, content]),
        ),
      })),
    )
  })

  app.get('speechcraft/getInfo', ({ account, query }) => {
    const found = scriptOf(account, query.number('id'))
    return found ? ok({ ...found.script, type: found.group.type, groupName: found.group.name }) : fail('该话术已被删除')
  })

  /** Returns the form's data, or an error message. */
  function readForm(account: Account, body: Fields) {
    const group = groupOf(account, body.number('groupID'))
    if (!group) return '请选择分组'
    const error = accessError(account, group.type) ?? textError(body)
    return (
      error ?? {
        group_id: group.id,
        title: body.text('title'),
        brief: body.text('brief'),
        content: body.text('content'),
      }
    )
  }

  app.post('speechcraft/add', ({ account, body }) => {
    const script = readForm(account, body)
    if (typeof script === 'string') return fail(script)
    const id = world.newId()
    scripts.push({ id, ...script })
    return ok({ id }, '添加成功')
  })

  app.put('speechcraft/edit', ({ account, body }) => {
    const found = scriptOf(account, body.number('id'))
    if (!found) return fail('该话术已被删除')
    const script = accessError(account, found.group.type) ?? readForm(account, body)
    if (typeof script === 'string') return fail(script)
    Object.assign(found.script, script)
    return ok(null, '编辑成功')
  })

  app.delete('speechcraft/del', ({ account, query }) => {
    const found = scriptOf(account, query.number('id'))
    if (!found) return fail('该话术已被删除')
    const error = accessError(account, found.group.type)
    if (error) return fail(error)
    scripts.splice(scripts.indexOf(found.script), 1)
    return ok(null, '删除成功')
  })

  app.get('speechcraft/groupList', ({ account, query }) => ok(groupsOfType(account, query.number('type'))))

  const nameError = (account: Account, type: number, name: string, id?: number) => {
    if (!name) return '分组名称不能为空'
    if (groupsOfType(account, type).some((other) => other.name === name && other.id !== id)) return '该分组已存在'
    return accessError(account, type)
  }

  app.post('speechcraft/addGroup', ({ account, body }) => {
    const name = body.text('name').trim()
    const type = body.number('type') === 2 ? 2 : 3
    const error = accessError(account, body.number('type')) ?? nameError(account, type, name)
    if (error) return fail(error)
    const id = world.newId()
    groups.push({ id, type, owner: ownerAt(account, type), name })
    return ok({ id }, '添加成功')
  })

  app.put('speechcraft/editGroup', ({ account, body }) => {
    const group = groupOf(account, body.number('id'))
    if (!group) return fail('该分组已被删除')
    const name = body.text('name').trim()
    const error = nameError(account, group.type, name, group.id)
    if (error) return fail(error)
    group.name = name
    return ok(null, '编辑成功')
  })

  app.delete('speechcraft/delGroup', ({ account, query }) => {
    const group = groupOf(account, query.number('id'))
    if (!group) return fail('该分组已被删除')
    const error = accessError(account, group.type)
    if (error) return fail(error)
    const left = scripts.filter(({ group_id }) => group_id === group.id).length
    if (left > 0) return fail(`该分组还有${left}条话术，请先删除或移到其他分组`)
    groups.splice(groups.indexOf(group), 1)
    return ok(null, '删除成功')
  })
}
