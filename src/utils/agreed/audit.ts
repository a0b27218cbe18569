import { ifVerified } from '../audit'

/** Use `ifVerified`. This one rejects if the user may continue, and resolves once they are told why not. */
export const checkAuditStatus = () =>
  new Promise<void>((stop, goOn) => void ifVerified(() => goOn()).finally(() => stop()))
