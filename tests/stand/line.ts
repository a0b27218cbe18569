/** Simulated connection to a server with a long list. It can fail. */
export const line = { broken: false, rows: 65 }

export async function askLine({ page, limit }: { page: number; limit: number }) {
  if (line.broken) return { failed: '网络不可用' }
  const from = (page - 1) * limit + 1
  const count = Math.min(limit, line.rows + 1 - from)
  return { data: Array.from({ length: count }, (_, i) => ({ id: from + i })), total: line.rows }
}
