export {}

/** Attributes that the template check of `tsconfig.json` doesn't know. */
declare module 'vue' {
  interface ComponentCustomProps {
    /** Of `v-model.trim` on vant's fields. */
    modelModifiers?: Record<string, true>
  }
  interface HTMLAttributes {
    /** Form errors find their row by it, whatever its element. */
    name?: string
    [data: `data-${string}`]: unknown
  }
}
