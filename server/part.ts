import type { World } from './world'

const parts: ((world: World) => object)[] = []

/** State of a single area, created from its sample data on first access. */
export function part<State extends object>(make: (world: World) => State): (world: World) => State {
  const made = new WeakMap<World, State>()
  const stateOf = (world: World) => {
    const state = made.get(world) ?? make(world)
    made.set(world, state)
    return state
  }
  parts.push(stateOf)
  return stateOf
}

/** Creates all parts at once. A part made later could mistake the user's changes to other parts for sample data. */
export const fill = (world: World) => parts.map((stateOf) => stateOf(world))
