export {}

/**
 * Attributes and events that the type check of templates doesn't know. Attributes that components pass on to their root
 * element are listed in `tsconfig.json`, under `htmlAttributes`.
 */
declare module 'vue' {
  interface ComponentCustomProps {
    /** Of `v-model.trim` on vant's fields. */
    modelModifiers?: Record<string, true>
    /** Missing in the types of vant's popups. */
    onClickOverlay?: unknown
    // Native events of a component's root element.
    onChange?: unknown
    onClick?: unknown
    onKeydown?: unknown
    onTouchmove?: unknown
  }
  interface HTMLAttributes {
    /** Form errors find their row by it, whatever its element. */
    name?: string
    [data: `data-${string}`]: unknown
  }
}
