import type { ComponentInternalInstance, EffectScope, VNode } from 'vue'

type Instance = ComponentInternalInstance & { scope: EffectScope }

function eachComponent(node: VNode, visit: (instance: Instance) => void) {
  if (node.component) {
    visit(node.component as Instance)
    eachComponent(node.component.subTree, visit)
  } else if (Array.isArray(node.children)) {
    for (const child of node.children) {
      if (typeof child === 'object' && child !== null && 'type' in child) eachComponent(child, visit)
    }
  }
}

/** Pauses the components of a hidden page, so that it costs no time. They update once when it is shown again. */
export function setPaused(host: ComponentInternalInstance, paused: boolean) {
  eachComponent(host.subTree, ({ scope }) => (paused ? scope.pause() : scope.resume()))
}
