import { materialOf } from '@/model/massMessage'
import { get, post, put, readOne, remove, rowsAt } from '@/utils/call'

interface MaterialForm {
  content: string
  img_path: string[]
}

export const materials = ({ page }: { page: number }) => rowsAt(materialOf, 'material', { page })
export const material = (id: string) => readOne(materialOf, get('material/detail', { id }))
export const addMaterial = (fields: MaterialForm) => post('material', fields)
export const changeMaterial = (id: string, fields: MaterialForm) => put('material/update', fields, { query: { id } })
export const deleteMaterial = (id: number | string) => remove('material/delete', { id })
