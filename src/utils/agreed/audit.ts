import { whenAudited } from '../audit'

/** Use `whenAudited`. This one rejects if the user may continue, and resolves once they are told why not. */
export const checkAuditStatus = () =>
  new Promise<void>((stop, goOn) => void whenAudited(() => goOn()).finally(() => stop()))
