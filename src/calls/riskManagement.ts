import { post } from '@/utils/call'

/** The account has seen what it was told about new points. */
export const readScoreTip = () => post('riskManagement/readTip', undefined, { quiet: true })
