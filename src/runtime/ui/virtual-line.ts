import { defineComponent, h, type VNode } from 'vue'

/** A line of a virtual list: the head of a group, or rows side by side. */
export interface Line<Row> {
  key: string | number
  head?: string
  rows: Row[]
  /** Index of its first row among all rows. */
  index: number
}

/** Id that tells which row was tapped; undefined if several rows share the line. */
const idOf = <Row>([row, ...others]: Row[]) =>
  others.length === 0 && typeof row === 'object' && row !== null && 'id' in row ? row.id : undefined

/** A component of its own, so that the other lines aren't rendered again when the list grows. */
export const VirtualLine = defineComponent(
  <Row>(props: { line: Line<Row>; draw: (of: { row: Row; index: number }) => VNode[] }) =>
    () =>
      h(
        'div',
        { 'data-row': idOf(props.line.rows) },
        props.line.rows.map((row, i) => props.draw({ row, index: props.line.index + i })),
      ),
  // eslint-disable-next-line vue/require-prop-types -- the function above says them.
  { props: ['line', 'draw'] },
)
