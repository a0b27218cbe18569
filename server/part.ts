import type { World } from './world'

/** State that only one area needs: made from its sample data when a world is first asked for it. */
export function part<State extends object>(make: (world: World) => State): (world: World) => State {
  const made = new WeakMap<World, State>()
  return (world) => {
    const state = made.get(world) ?? make(world)
    made.set(world, state)
    return state
  }
}
