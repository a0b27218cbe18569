export interface Group<Row> {
  title?: string
  rows: Row[]
}

/** Groups rows by title, in the order of their first rows or, with `descending`, by descending title. */
export function groupsOf<Row>(rows: Row[], titleOf?: (row: Row) => string, descending = false): Group<Row>[] {
  if (!titleOf) return [{ rows }]
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const title = titleOf(row)
    const group = groups.get(title)
    if (group) group.push(row)
    else groups.set(title, [row])
  }
  const found = [...groups].map(([title, rows]) => ({ title, rows }))
  return descending ? found.sort((a, b) => (a.title < b.title ? 1 : -1)) : found
}
