/**
 * Lint rule against a race: what asks the user something, or moves between pages, after it has waited for an answer.
 * By then another page may be in sight, so it waits with `page.here(…)`.
 */
const ACTS =
  /^(show(Modal|Choice|Alert|ActionSheet)|pushPage|replacePage|relaunch|switchTab|openPage|goBack|jumpToPage)$/
/** Whoever waits for these goes on with his own page, or not at all. */
const STAYS = /^(here|show(Modal|Choice|Alert|ActionSheet)|pushPage|nextTick)$/

const nameOf = (callee) => (callee.type === 'MemberExpression' ? callee.property.name : callee.name) ?? ''
const isFunction = ({ type }) => /^(Function|ArrowFunction)/.test(type)

export const late = {
  meta: { type: 'problem', schema: [] },
  create({ sourceCode, report }) {
    const { ast, visitorKeys } = sourceCode
    /** Every function with the name it goes by. */
    const functions = []
    /** Names of functions that act before they wait for an answer, and of those that wait for none. */
    const acting = new Set()
    const staying = new Set()

    const children = (node) => (visitorKeys[node.type] ?? []).flatMap((key) => node[key] ?? []).filter(Boolean)

    function collect(node) {
      if (isFunction(node)) {
        const { id } = node.parent.type === 'VariableDeclarator' ? node.parent : node
        functions.push({ name: id?.name, body: node.body })
      }
      children(node).forEach(collect)
    }

    /** What happens in a function, in the order of its text; what it only hands on happens elsewhere. */
    function steps(node) {
      if (isFunction(node)) return []
      const inside = children(node).flatMap(steps)
      if (node.type === 'AwaitExpression' && isForeign(node.argument)) return [...inside, 'waits']
      if (node.type === 'MemberExpression' && node.property.name === 'visible') return [...inside, 'looks']
      return node.type === 'CallExpression' && isAct(node) ? [...inside, node] : inside
    }
    /** What belongs to the app may come at any time. */
    const isAct = (node) =>
      (ACTS.test(nameOf(node.callee)) || acting.has(nameOf(node.callee))) &&
      !sourceCode.getText(node).includes('ofApp: true')
    const isForeign = ({ type, callee }) =>
      type !== 'CallExpression' || !(STAYS.test(nameOf(callee)) || staying.has(nameOf(callee)))

    function judge(body) {
      const late = []
      let isLate = false
      let actsAtOnce = false
      const all = steps(body)
      for (const step of all) {
        if (step === 'waits') isLate = true
        else if (step === 'looks') isLate = false
        else if (isLate) late.push(step)
        else actsAtOnce = true
      }
      return { late, actsAtOnce, waits: all.includes('waits') }
    }

    return {
      'Program:exit'() {
        collect(ast)
        // A function acts when one that it calls does: until nothing new is found.
        for (let known = -1; known !== acting.size + staying.size;) {
          known = acting.size + staying.size
          for (const { name, body } of functions) {
            const { actsAtOnce, waits } = judge(body)
            if (name && actsAtOnce) acting.add(name)
            if (name && actsAtOnce && !waits) staying.add(name)
          }
        }
        for (const { body } of functions)
          for (const node of judge(body).late)
            report({ node, message: 'By now another page may be in sight: wait for the answer with `page.here(…)`.' })
      },
    }
  },
}
