import { SAMPLE_PASSWORD } from './sample/people'
import { startServer } from './index'
import { SMS_CODE } from './world'

const { port } = await startServer({ port: Number(process.env.PORT ?? 8787), host: process.env.HOST })

console.log(`后端已启动：http://localhost:${port}
样例账号 13800000026，验证码 ${SMS_CODE}，密码 ${SAMPLE_PASSWORD}
其他账号和应用之外的事件：http://localhost:${port}/world`)
