/** Rows that stand under one head; without a title they have none. */
export interface Group<Row> {
  title?: string
  rows: Row[]
}

/** All rows under their heads, in the order in which the heads first come, or with the greatest head first. */
export function groupsOf<Row>(rows: Row[], titleOf?: (row: Row) => string, falling = false): Group<Row>[] {
  if (!titleOf) return [{ rows }]
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const title = titleOf(row)
    const group = groups.get(title)
    if (group) group.push(row)
    else groups.set(title, [row])
  }
  const found = [...groups].map(([title, rows]) => ({ title, rows }))
  return falling ? found.sort((a, b) => (a.title < b.title ? 1 : -1)) : found
}
