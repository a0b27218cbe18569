const isForNumbers = ({ type, inputMode }: HTMLInputElement) =>
  type === 'tel' || inputMode === 'decimal' || inputMode === 'numeric'

/**
 * Converts what is pasted into a number field, before the field's own listeners: `１，０００` becomes `1000`. Otherwise,
 * full-width digits would be dropped, and some fields would send the separators.
 */
export function convertPastedNumbers() {
  const convert = (event: Event) => {
    const field = event.target
    // A changed text would confuse the input method. `v-model` sends another event once the text is confirmed.
    const isComposing = event instanceof InputEvent && event.isComposing
    if (!(field instanceof HTMLInputElement) || !isForNumbers(field) || isComposing) return
    const plain = (text: string) => {
      const halfWidth = text.normalize('NFKC')
      // Phone fields have no input mode. Their commas separate two numbers, or a number and its extension.
      return field.inputMode ? halfWidth.replaceAll(',', '') : halfWidth
    }
    const number = plain(field.value)
    if (number === field.value) return
    const caret = plain(field.value.slice(0, field.selectionStart ?? undefined)).length
    field.value = number
    field.setSelectionRange(caret, caret)
  }
  document.addEventListener('input', convert, { capture: true })
}
