// Runs the app and its local back end in one process, so that Ctrl-C ends both. With --dev, changes are shown at
// once.
import { accessSync, constants, existsSync } from 'node:fs'
import { networkInterfaces } from 'node:os'
import { installPackages, root } from './setup.mjs'

process.chdir(root)
try {
  // Packages and the built app are stored there.
  accessSync(existsSync('node_modules') ? 'node_modules' : '.', constants.W_OK)
} catch {
  console.error(`无法写入 ${root}，请检查权限，或把项目复制到可以写入的文件夹。`)
  process.exit(1)
}
installPackages()

const { tsImport } = await import('tsx/esm/api')
const load = (file) => tsImport(file, import.meta.url)
const { startServer } = await load('../server/index.ts')
const { SMS_CODE } = await load('../server/world.ts')

const PORT = Number(process.env.PORT ?? 8787)
const onFreePort = (options) =>
  startServer({ ...options, isLongRunning: true, port: PORT }).catch((error) => {
    if (error.code !== 'EADDRINUSE') throw error
    console.log(`端口 ${PORT} 已被占用，改用其他端口`)
    return startServer({ ...options, isLongRunning: true })
  })

const { addresses, port } = process.argv.includes('--dev') ? await serveSources() : await serveApp()
console.log(`
沐弗车商已启动

  电脑   ${addresses[0]}${addresses[1] ? `\n  手机   ${addresses[1]}  （同一网络）` : ''}
  登录   13800000026，验证码 ${SMS_CODE}
  后端   http://localhost:${port}/world  （其他账号、应用之外的事件）

按 Ctrl-C 结束
`)

/** Serves the built app, also to phones in the same network, which can't read the sources. */
async function serveApp() {
  const { built } = await load('./build.ts')
  console.log('正在准备应用…')
  const app = await built()
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'])
    process.on(signal, () => app.remove().finally(() => process.exit()))
  const { port } = await onFreePort({ dist: app.folder, host: '0.0.0.0' })
  const own = Object.values(networkInterfaces()).flat()
  const seen = own.find(({ family, internal }) => family === 'IPv4' && !internal)
  return { port, addresses: ['localhost', ...(seen ? [seen.address] : [])].map((host) => `http://${host}:${port}/`) }
}

async function serveSources() {
  const { port } = await onFreePort()
  process.env.BACK_END = `http://127.0.0.1:${port}`
  const { createServer } = await import('vite')
  const app = await createServer({ logLevel: 'warn' })
  await app.listen()
  const { local = [], network = [] } = app.resolvedUrls ?? {}
  return { port, addresses: [...local, ...network] }
}
