import { shallowRef, triggerRef, type ShallowRef } from 'vue'
import { hideKeyboard } from '@/runtime/device'
import { usePage } from '@/runtime/pages'

/**
 * The keyword of a page whose title bar has a search field. Starts with the text in that field, or with `keyword`
 * from the URL. Changes only when the user confirms the search, unless `live` is set.
 */
export function useBarSearch({ live = false } = {}): Readonly<ShallowRef<string>> {
  const page = usePage<{ keyword?: string }>()
  let typed = page.beginSearch(page.query.keyword ?? '')
  const keyword = shallowRef(typed)

  function search() {
    hideKeyboard()
    keyword.value = typed
    triggerRef(keyword)
  }
  page.onSearchInput((text) => {
    typed = text
    if (live) keyword.value = text
  })
  page.onSearchConfirm((text) => {
    typed = text
    search()
  })
  page.onTitleButton(search)
  return keyword
}
