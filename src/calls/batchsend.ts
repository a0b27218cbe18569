import { massMessageOf, recipientsFrom, type Recipient } from '@/model/massMessage'
import { get, post, read, readOne, remove, rowsAt } from '@/utils/call'

export const massMessages = (query: { type: string; page: number }) => rowsAt(massMessageOf, 'batchsend', query)
export const massMessage = (id: string) => readOne(massMessageOf, get('batchsend/detail', { id }))
export const storeMassMessage = (message: { content: string; img_path: string[]; to: Recipient[] }) =>
  post<{ id?: number } | null>('batchsend', message)
export const deleteMassMessage = (id: number | string) => remove('batchsend/delete', { id })
export const recipients = (keyword: string) => read(recipientsFrom, get('batchsend/contactList', { keyword }))
