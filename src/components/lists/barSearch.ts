import { shallowRef, triggerRef, type ShallowRef } from 'vue'
import { hideKeyboard } from '@/runtime/device'
import { usePage } from '@/runtime/pages'

/**
 * What is searched for on a page whose bar the phone draws with a search field. It begins with what stands there already,
 * or with the address's `keyword`; typing alone changes nothing after that, unless the page asks `live`.
 */
export function useBarSearch({ live = false } = {}): Readonly<ShallowRef<string>> {
  const page = usePage<{ keyword: string }>()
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
