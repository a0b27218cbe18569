// The app and its local back end in one process, so that Ctrl-C ends both.
import { installPackages, root } from './setup.mjs'

process.chdir(root)
installPackages()

const { tsImport } = await import('tsx/esm/api')
const { startServer } = await tsImport('../server/index.ts', import.meta.url)
const { SMS_CODE } = await tsImport('../server/world.ts', import.meta.url)

const backEnd = await startServer({ port: Number(process.env.PORT ?? 8787) }).catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error
  return startServer()
})
process.env.BACK_END = `http://127.0.0.1:${backEnd.port}`

const { createServer } = await import('vite')
const app = await createServer({ logLevel: 'warn' })
await app.listen()

const { local = [], network = [] } = app.resolvedUrls ?? {}
console.log(`
沐弗车商已启动

  电脑   ${local[0]}${network[0] ? `\n  手机   ${network[0]}  （同一网络）` : ''}
  登录   13800000026，验证码 ${SMS_CODE}
  后端   http://localhost:${backEnd.port}/world  （其他账号、应用之外的事件）

按 Ctrl-C 结束
`)
