import { haibaoOf, materialVideoOf } from '@/model/library'
import { materialOf } from '@/model/massMessage'
import { listFrom } from '@/model/rows'
import { get, post, put, read, readOne, remove, rowsAt } from '@/utils/call'
import { withEntities } from '@/utils/emoji'
import { isRecord } from '@/utils/record'

interface MaterialForm {
  content: string
  img_path: string[]
}

export const materials = ({ page }: { page: number }) => rowsAt(materialOf, 'material', { page })
export const material = (id: string) => readOne(materialOf, get('material/detail', { id }))
export const addMaterial = (fields: MaterialForm) => post('material', withEntities(fields, 'content'))
export const changeMaterial = (id: string, fields: MaterialForm) =>
  put('material/update', withEntities(fields, 'content'), { query: { id } })
export const deleteMaterial = (id: number | string) => remove('material/delete', { id })

const rowsOf = <Row>(reader: (sent: unknown) => Row, sent: unknown) => listFrom(sent).filter(isRecord).map(reader)
/** Posters and videos whose name contains the keyword; the newest without one. */
export const searchLibrary = (keyword?: string) =>
  read(
    (sent) => {
      const { haibaoList, videoList } = isRecord(sent) ? sent : {}
      return { posters: rowsOf(haibaoOf, haibaoList), videos: rowsOf(materialVideoOf, videoList) }
    },
    get('material/search', keyword === undefined ? {} : { keyword }),
  )
