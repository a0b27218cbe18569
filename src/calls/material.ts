import { materialOf } from '@/model/massMessage'
import { get, post, put, readOne, remove, rowsAt } from '@/utils/call'

export const materials = ({ page }: { page: number }) => rowsAt(materialOf, 'material', { page })
export const material = (id: string) => readOne(materialOf, get('material/detail', { id }))
export const addMaterial = (fields: object) => post('material', fields)
export const changeMaterial = (id: string, fields: object) => put('material/update', fields, { query: { id } })
export const deleteMaterial = (id: number | string) => remove('material/delete', { id })
