import { whenAudited } from '../audit'

/** Use `whenAudited`. This one rejects when the user may go on, and fulfils once they were told why not. */
export const checkAuditStatus = () =>
  new Promise<void>((stop, goOn) => void whenAudited(() => goOn()).finally(() => stop()))
