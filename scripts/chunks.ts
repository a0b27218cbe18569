type Graph = { getModuleInfo: (id: string) => { importers: string[] } | null }

const areaOf = (id: string) => /\/src\/pages\/(\w+)\//.exec(id)?.[1]

/** The areas of the app whose pages need a module, directly or through others. */
function areasThatNeed(module: string, graph: Graph): Set<string> {
  const reached = new Set([module])
  const areas = new Set<string>()
  for (const id of reached) {
    const area = areaOf(id)
    if (area) areas.add(area)
    else for (const importer of graph.getModuleInfo(id)?.importers ?? []) reached.add(importer)
  }
  return areas
}

/** What pages of several areas need. */
export const shared = (id: string, graph: Graph) => (areasThatNeed(id, graph).size > 1 ? 'shared' : null)

/** The pages of one area, and what they alone need. */
export const area = (id: string, graph: Graph) => [...areasThatNeed(id, graph)][0] ?? null
