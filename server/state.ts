import type { World } from './world'

const states: ((world: World) => object)[] = []

/** State of a single area, created from its sample data on first access. */
export function defineState<State extends object>(make: (world: World) => State): (world: World) => State {
  const created = new WeakMap<World, State>()
  const stateOf = (world: World) => {
    const state = created.get(world) ?? make(world)
    created.set(world, state)
    return state
  }
  states.push(stateOf)
  return stateOf
}

/** Creates all states at once. One created later could mistake the user's changes to others for sample data. */
export const createStates = (world: World) => states.map((stateOf) => stateOf(world))
