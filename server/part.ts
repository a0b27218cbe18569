import type { World } from './world'

const parts: ((world: World) => object)[] = []

/** State that only one area needs, made from its sample data. */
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

/** All parts at once: one that is made from another must not take what a person adds later for sample data. */
export const fill = (world: World) => parts.map((stateOf) => stateOf(world))
