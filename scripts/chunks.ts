type Graph = { getModuleInfo: (id: string) => { importers: string[]; dynamicImporters: string[] } | null }

const areaOf = (id: string) => /\/src\/pages\/(\w+)\//.exec(id)?.[1]

const START = 'start'
const isStart = (id: string) => id.endsWith('/src/app/start.ts')

/** Returns the areas of the app whose pages import a module, directly or indirectly. The start counts as an area. */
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

/** Chunk that the start loads after the first screen. Kept apart, so that it doesn't pull in an area. */
export const afterStart = (id: string, graph: Graph) => (areasThatNeed(id, graph).has(START) ? 'after-start' : null)

/** Chunk of the modules that several areas use. */
export const shared = (id: string, graph: Graph) => (areasThatNeed(id, graph).size > 1 ? 'shared' : null)

/** Chunk of an area: its pages and the modules that only they use. */
export const area = (id: string, graph: Graph) => [...areasThatNeed(id, graph)][0] ?? null
