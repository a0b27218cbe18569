import { shallowReactive, shallowRef } from 'vue'
import type { Choice } from '@/model/choices'
import { minus } from '@/model/money'
import type { SortOrder } from '@/mvrUI/components/mvr-filter/menu'
import type { PageQuery } from '@/runtime/ui'
import type { AnyField, Asks, Entry, Menu, Menus } from './fields'

export * from './fields'

const isNothing = (value: unknown) => value === '' || value === undefined || (Array.isArray(value) && !value.length)

/** Whether a value filters the list. The first choice often means all, with the value 0. */
function isFiltering(field: AnyField, value: unknown) {
  if (field.kind === 'order' && field.start) return value !== field.ways[field.start]
  if (isNothing(value) || (field.kind === 'picked' && Number(value) === 0)) return false
  return field.kind !== 'choices' || Number(value) !== 0 || field.list()[0]?.value !== value
}

function fieldsToConfirm(menu: Menu): readonly string[] {
  if (menu.kind !== 'panel') return []
  return menu.needsConfirm === true ? Object.keys(menu.fields) : (menu.needsConfirm ?? [])
}

/** Returns the error message for a minimum and maximum; undefined if they are valid. */
export function rangeError([min = '', max = '']: string[]) {
  if (min && !max) return '请输入最高金额'
  if (max && minus(max, min) < 0) return '最高金额不能低于最低金额'
}

/**
 * The filter and sorting of a list. Each field is sent to the server under its key.
 * @example
 * const filter = useFilter({ status: choices('订单状态', states) })
 * const list = usePaging((at) => orders(filter.ask(at)))
 */
export function useFilter<Of extends Menus>(menus: Of) {
  const fieldsOf = (key: string): Record<string, AnyField> => {
    const menu = menus[key]
    return menu?.kind === 'panel' ? menu.fields : menu ? { [key]: menu } : {}
  }
  const fields: Record<string, AnyField> = Object.assign({}, ...Object.keys(menus).map(fieldsOf))
  const needsConfirm = new Set(Object.values(menus).flatMap(fieldsToConfirm))

  const entered = shallowReactive<Record<string, Entry>>({})
  /** Applied values of the fields that wait for 确定. */
  const confirmed: Record<string, Entry> = {}
  /** Titles of menus after a choice. */
  const menuTitles = shallowReactive<Record<string, string>>({})
  /** The values that the current rows were requested with. */
  const params = shallowRef<Record<string, unknown>>({})
  /** Counts changes of the filter. The list reloads after each. */
  const changeCount = shallowRef(0)

  function startOf(field?: AnyField): Entry {
    if (field?.kind === 'order') return { text: '', value: field.ways[field.start ?? ''] }
    const start = field?.kind === 'choices' && field.start !== undefined ? field.list()[field.start] : undefined
    return { text: start?.name ?? '', value: start?.value ?? '' }
  }
  const entryOf = (key: string): Entry => entered[key] ?? startOf(fields[key])
  const valueOf = (key: string) =>
    (needsConfirm.has(key) ? (confirmed[key] ?? startOf(fields[key])) : entryOf(key)).value

  function clear(key: string) {
    delete entered[key]
    delete confirmed[key]
    delete menuTitles[key]
  }

  /** Returns the name of the current choice, even if its mark was removed. */
  function chosenIn(key: string) {
    const field = fields[key]
    const { value } = entryOf(key)
    return (field?.kind === 'choices' && field.list().find((choice) => choice.value === value)?.name) || ''
  }

  /** Applies the choices of a menu, which reloads the list. */
  function apply(menu: string) {
    for (const [key, field] of Object.entries(fieldsOf(menu))) {
      if (needsConfirm.has(key)) confirmed[key] = entryOf(key)
      const other = field.kind === 'choices' && field.instead
      if (other && (key === menu || isFiltering(field, entryOf(key).value))) clear(other)
    }
    changeCount.value++
  }

  /**
   * Returns the values for a request. They are updated only with the first page, so that all pages of a list match.
   */
  function paramsFor(page = 1) {
    if (page === 1) params.value = Object.fromEntries(Object.keys(fields).map((key) => [key, valueOf(key)]))
    return params.value
  }

  return {
    menus,
    changeCount,
    apply,
    clear,

    /** Parameters for a page of a list, or without a page, for the figures of a report. */
    ask: <At extends Partial<PageQuery> = object>(at?: At) => ({ ...at, ...paramsFor(at?.page) }) as At & Asks<Of>,

    /** For lists that take the filter and the sorting separately. */
    inSearch(at: PageQuery) {
      const { order, ...search } = paramsFor(at.page)
      return { ...at, search, order: Array.isArray(order) ? order.map(String) : [] }
    },

    /** The choice or input as shown to the user. */
    textOf: (key: string) => entryOf(key).text,
    titleOf(key: string) {
      const title = menus[key]?.title ?? ''
      return menuTitles[key] || (typeof title === 'function' ? title() : title)
    },
    isSet: (menu: string) =>
      Object.entries(fieldsOf(menu)).some(
        ([key, field]) =>
          isFiltering(field, params.value[key]) || (field.kind === 'choices' && field.all && key in menuTitles),
      ),

    enter(key: string, text: string, value: unknown = text) {
      entered[key] = { text, value }
    },

    /** Returns whether the tap has any effect. */
    choose(key: string, { name, value }: Choice): boolean {
      const field = fields[key]
      const again = field?.kind === 'choices' ? field.again : undefined
      const isMarked = entryOf(key).text === name
      if (isMarked && !again) return false
      if (isMarked && again === 'clears') {
        delete entered[key]
        delete menuTitles[key]
      } else {
        entered[key] = { text: isMarked && again === 'unmarks' ? '' : name, value }
        const isAll = field?.kind === 'choices' && field.all && field.list()[0]?.name === name
        if (key in menus) menuTitles[key] = isAll ? '' : name
      }
      return true
    },

    arrange(key: string, way: SortOrder) {
      const field = fields[key]
      if (field?.kind === 'order') entered[key] = { text: way, value: field.ways[way] }
      apply(key)
    },

    /** Sets a value that was chosen elsewhere, such as on the page with all brands. */
    take(key: string, value: unknown, name = '') {
      if (isNothing(value)) clear(key)
      else entered[key] = { text: name, value }
      menuTitles[key] = name
      apply(key)
    },

    /** Applies a panel, or returns its error message. */
    confirm(menu: string): string | undefined {
      for (const [key, field] of Object.entries(fieldsOf(menu))) {
        const error = field.kind === 'amounts' && rangeError(entryOf(key).text.split(','))
        if (error) return error
      }
      const panel = menus[menu]
      if (panel?.kind === 'panel' && panel.only) menuTitles[menu] = chosenIn(panel.only)
      apply(menu)
    },

    /** Restores the applied values of a panel that was closed without 确定. */
    restore(menu: string) {
      for (const key of Object.keys(fieldsOf(menu))) {
        if (!needsConfirm.has(key)) continue
        if (confirmed[key]) entered[key] = confirmed[key]
        else delete entered[key]
      }
    },

    reset(menu: string) {
      const panel = menus[menu]
      for (const key of Object.keys(fieldsOf(menu))) clear(key)
      // Their titles stay. The highlight shows whether they still filter the list.
      if (panel?.kind === 'panel') for (const key of panel.resets ?? []) entered[key] = { text: '', value: '' }
      apply(menu)
    },
  }
}

export type Filter = Omit<ReturnType<typeof useFilter<Menus>>, 'ask'>
