import { post } from '@/utils/call'

export const endToken = () => post('signOut', undefined, { endsSession: true })
