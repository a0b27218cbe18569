import purify from 'dompurify'

/**
 * Sanitizes foreign markup: removes code, forms, and the app's own ids and classes. `area` and, on iPhones, `math`
 * could open other pages without being links. The result must be shown with `contain: paint`, so that it can't cover
 * the app.
 */
const LIMITS = {
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'area', 'math'],
  FORBID_ATTR: ['id', 'class'],
}

export function cleanMarkup(text: string) {
  const body = purify.sanitize(text, { ...LIMITS, RETURN_DOM: true })
  if (!body) return ''
  // Without `alt`, screen readers read the address of a picture.
  for (const picture of body.querySelectorAll('img:not([alt])')) picture.setAttribute('alt', '')
  return body.innerHTML
}
export const cleanFragment = (text: string) => purify.sanitize(text, { ...LIMITS, RETURN_DOM_FRAGMENT: true })
