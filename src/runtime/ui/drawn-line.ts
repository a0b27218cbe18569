import { defineComponent, h, type VNode } from 'vue'

/** What a list is drawn from: the head of a group, or rows side by side. */
export interface Line<Row> {
  key: string | number
  head?: string
  rows: Row[]
  /** Of its first row, among all rows. */
  index: number
}

/** Tells which row was tapped; of those side by side nobody can say. */
const idOf = <Row>([row, ...others]: Row[]) =>
  others.length === 0 && typeof row === 'object' && row !== null && 'id' in row ? row.id : undefined

/** Draws one line by itself: the others stand still while the list grows. */
export const DrawnLine = defineComponent(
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
