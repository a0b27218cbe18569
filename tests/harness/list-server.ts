/** Simulated connection to a server with a long list. It can fail. */
export const listServer = { broken: false, rows: 65 }

export async function fetchRows({ page, limit }: { page: number; limit: number }) {
  if (listServer.broken) return { failed: '网络不可用' }
  const from = (page - 1) * limit + 1
  const count = Math.min(limit, listServer.rows + 1 - from)
  return { data: Array.from({ length: count }, (_, i) => ({ id: from + i })), total: listServer.rows }
}
