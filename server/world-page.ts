import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { joinRequestsOf } from './areas/auth/joining'
import { fail, ok } from './calls'
import { commonEvents } from './common-events'
import type { EventField, SimulatedEvent } from './events'
import { Fields } from './fields'
import { SAMPLE_PASSWORD } from './people'
import type { Account, Review } from './records'
import { SMS_CODE, type World } from './world'

/** Refuses requests by other sites that are open in the same browser. */
async function refuseSites({ headers, protocol, host }: FastifyRequest, reply: FastifyReply) {
  if (!headers.origin || headers.origin === `${protocol}://${host}`) return
  await reply.code(403).send(fail('其他网站不能使用这个页面', 403))
}

/** Refuses other devices. Phones in the same network may use the app, but not see all accounts and act for them. */
async function refuseOthers({ ip, url, hostname }: FastifyRequest, reply: FastifyReply) {
  // A site can point its own host name to this computer.
  const isNamed = /^(localhost|127\.0\.0\.1|\[::1\])$/.test(hostname)
  const isHere = isNamed && /^(::ffff:)?127\.|^::1$/.test(ip)
  // Phones report their own payments.
  if (isHere || url === '/world/paid') return
  await reply.code(403).send(fail('请在运行应用的电脑上打开这个页面', 403))
}

const onRequest = [refuseSites, refuseOthers]

export function serveWorldPage(http: FastifyInstance, world: World) {
  world.simulatedEvents.unshift(...commonEvents(world))

  http.get('/world', { onRequest }, (_request, reply) => reply.type('text/html; charset=utf-8').send(worldPage(world)))

  http.post<{ Params: { name: string }; Body: string }>('/world/:name', { onRequest }, (request, reply) => {
    const event = world.simulatedEvents.find(({ name }) => name === request.params.name)
    if (!event) return reply.code(404).send(fail('没有这个事件', 404))
    try {
      event.run(new Fields(JSON.parse(request.body || '{}')))
      return ok(null, '已完成')
    } catch (error) {
      return reply.code(400).send(fail(error instanceof Error ? error.message : String(error)))
    }
  })
}

const safe = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

const reviews: Record<Review, string> = { [-1]: '待上传', 0: '审核中', 1: '已通过', 2: '已驳回', 3: '部分通过' }

function situation(world: World, account: Account): string {
  return [place(world, account), ...(account.secret ? [] : ['只能用验证码登录'])].join(' · ')
}

function place(world: World, account: Account): string {
  const store = world.store(account.shop_id)
  if (store) {
    const kind = store.is_resource ? '车源' : '车商'
    if (store.manager_id !== account.id) return `${store.name}（${kind}）· 员工`
    const identity = account.info ? reviews[account.info.op_idcard_status] : '未提交'
    return `${store.name}（${kind}）· 店总 · 身份${identity} · 企业${reviews[store.renzheng_status]}`
  }
  const request = joinRequestsOf(world).of(account)
  if (!request) return '还没有门店'
  return `申请加入${world.store(request.shop_id)?.name ?? ''} · ${request.status === 'waiting' ? '等待审核' : '未通过'}`
}

/** Page with all accounts and with forms for events outside the app. */
function worldPage(world: World): string {
  const rows = world.accounts.map(
    (account) => `<tr><td>${account.phone}<td>${safe(account.name || '—')}<td>${safe(situation(world, account))}`,
  )
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>应用之外</title><link rel="icon" href="data:,">
<style>
body{margin:0 auto;max-width:960px;padding:24px 12px;background:#f6f6f6;color:#333;font:14px/20px sans-serif}
h1{font-size:18px}h2{margin:24px 0 8px;font-size:16px}
table{width:100%;border-collapse:collapse;background:#fff}td{padding:8px 12px;border-bottom:1px solid #ebebeb;white-space:nowrap}td:last-child{width:100%;white-space:normal}
form{display:flex;flex-wrap:wrap;gap:8px 12px;align-items:end;margin:0 0 8px;padding:12px;background:#fff}
b{flex:0 0 100%}label{color:#666}input,select{display:block;box-sizing:border-box;width:168px;height:36px;margin-top:4px}
button{height:36px;padding:0 16px;border:0;border-radius:8px;background:#0d70d6;color:#fff}output{height:28px;color:#0e8045}
</style>
<h1>应用之外</h1>
<p>验证码都是 <strong>${SMS_CODE}</strong>，样例账号的密码是 <strong>${SAMPLE_PASSWORD}</strong>。用新手机号登录会自动注册。</p>
<h2>账号</h2><table>${rows.join('')}</table>
<h2>事件</h2>${world.simulatedEvents.map((event) => form(world, event)).join('')}
<script>
for (const form of document.forms) form.onsubmit = async (event) => {
  event.preventDefault()
  const body = JSON.stringify(Object.fromEntries(new FormData(form)))
  const answer = await fetch('/world/' + form.getAttribute('id'), { method: 'POST', headers: { 'content-type': 'application/json' }, body })
  form.querySelector('output').textContent = (await answer.json()).message
  const page = new DOMParser().parseFromString(await (await fetch('/world')).text(), 'text/html')
  document.querySelector('table').replaceWith(page.querySelector('table'))
}
</script></html>`
}

const form = (world: World, { name, label, fields }: SimulatedEvent) =>
  `<form id="${name}"><b>${safe(label)}</b>${fields.map((field) => control(world, field)).join('')}
<button>执行</button><output></output></form>`

function control(world: World, { name, label, choices }: EventField): string {
  if (!choices) return `<label>${safe(label)}<input name="${name}"></label>`
  const options =
    choices === 'accounts'
      ? world.accounts.map(({ id, phone, name }) => [`${id}`, `${name || '—'} ${phone}`] as const)
      : Object.entries(choices)
  const list = options.map(([value, text]) => `<option value="${safe(value)}">${safe(text)}</option>`)
  return `<label>${safe(label)}<select name="${name}">${list.join('')}</select></label>`
}
