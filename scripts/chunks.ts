type Graph = { getModuleInfo: (id: string) => { importers: string[]; dynamicImporters: string[] } | null }

const areaOf = (id: string) => /\/src\/pages\/(\w+)\//.exec(id)?.[1]

const START = 'start'
const isStart = (id: string) => id.endsWith('/src/app/start.ts')

/** The areas of the app whose pages need a module, directly or through others; the start counts as one. */
function areasThatNeed(module: string, graph: Graph): Set<string> {
  const reached = new Set([module])
  const areas = new Set<string>()
  for (const id of reached) {
    const area = areaOf(id)
    const { importers = [], dynamicImporters = [] } = graph.getModuleInfo(id) ?? {}
    if (area) areas.add(area)
    else for (const importer of importers) reached.add(importer)
    if (dynamicImporters.some(isStart)) areas.add(START)
  }
  return areas
}

/** What the start fetches once there is something to see. It must not bring an area along. */
export const afterStart = (id: string, graph: Graph) => (areasThatNeed(id, graph).has(START) ? 'after-start' : null)

/** What pages of several areas need. */
export const shared = (id: string, graph: Graph) => (areasThatNeed(id, graph).size > 1 ? 'shared' : null)

/** The pages of one area, and what they alone need. */
export const area = (id: string, graph: Graph) => [...areasThatNeed(id, graph)][0] ?? null
