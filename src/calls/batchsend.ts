import { massMessageOf, recipientsFrom, type Recipient } from '@/model/massMessage'
import { get, post, read, readOne, remove, rowsAt } from '@/utils/call'
import { withEntities } from '@/utils/emoji'

export const massMessages = (query: { type: string; page: number }) => rowsAt(massMessageOf, 'batchsend', query)
export const massMessage = (id: string) => readOne(massMessageOf, get('batchsend/detail', { id }))
export const storeMassMessage = (message: { content: string; img_path: string[]; to: Recipient[] }) =>
  post<{ id?: number } | null>('batchsend', withEntities(message, 'content'))
export const deleteMassMessage = (id: number | string) => remove('batchsend/delete', { id })
export const recipients = (keyword: string) => read(recipientsFrom, get('batchsend/contactList', { keyword }))
