const isForNumbers = ({ type, inputMode }: HTMLInputElement) =>
  type === 'tel' || inputMode === 'decimal' || inputMode === 'numeric'

/**
 * Converts what is pasted into a number field, before the field's own listeners: `１，０００` becomes `1000`. Otherwise,
 * full-width digits would be dropped, and some fields would send the separators.
 */
export function convertPastedNumbers() {
  const convert = (event: Event) => {
    const field = event.target
    // A changed text would confuse the input method. It sends another event at the end.
    const isComposing = event instanceof InputEvent && event.isComposing
    if (!(field instanceof HTMLInputElement) || !isForNumbers(field) || isComposing) return
    const plain = (text: string) => text.normalize('NFKC').replaceAll(',', '')
    const number = plain(field.value)
    if (number === field.value) return
    const caret = plain(field.value.slice(0, field.selectionStart ?? undefined)).length
    field.value = number
    field.setSelectionRange(caret, caret)
  }
  document.addEventListener('input', convert, { capture: true })
}
