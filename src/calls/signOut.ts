import { post } from '@/utils/call'

export const endToken = (how: { endsSession: boolean }) => post('signOut', undefined, how)
