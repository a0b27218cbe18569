import { expect, test } from 'vitest'
import { accountFrom } from '@/model/account'
import { connectSession } from '../session'
import { checkAuditStatus } from './audit'

test('rejects if the user may continue, and resolves once they are told why not', async () => {
  let state = 1
  const account = () => accountFrom({ info: { op_idcard_status: state }, shop: { renzheng_status: 1 } })
  connectSession({ reload: async () => ({ data: {} }), account })
  await expect(checkAuditStatus()).rejects.toBeUndefined()
  state = 0
  await expect(checkAuditStatus()).resolves.toBeUndefined()
})
