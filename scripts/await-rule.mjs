/**
 * Lint rule against a race: a dialog or navigation after an `await`. Another page may be open by then, so the code
 * must wait with `page.whenVisible(…)`.
 */
const ACTS =
  /^(show(Modal|Choice|Alert|ActionSheet)|pushPage|replacePage|relaunch|switchTab|openPage|goBack|jumpToPage)$/
/** Safe to await: the code continues on its own page or not at all. */
const SAFE = /^(whenVisible|show(Modal|Choice|Alert|ActionSheet)|pushPage|nextTick)$/

const nameOf = (callee) => (callee.type === 'MemberExpression' ? callee.property.name : callee.name) ?? ''
const isFunction = ({ type }) => /^(Function|ArrowFunction)/.test(type)

export const noActionAfterAwait = {
  meta: { type: 'problem', schema: [] },
  create({ sourceCode, report }) {
    const { ast, visitorKeys } = sourceCode
    const functions = []
    /** Names of functions that act before they wait, and of those that act without waiting. */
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

    /** Returns the steps of a function in source order. Functions inside it are judged on their own. */
    function steps(node) {
      if (isFunction(node)) return []
      const inside = children(node).flatMap(steps)
      if (node.type === 'AwaitExpression' && isForeign(node.argument)) return [...inside, 'waits']
      if (node.type === 'MemberExpression' && node.property.name === 'visible') return [...inside, 'looks']
      return node.type === 'CallExpression' && isAct(node) ? [...inside, node] : inside
    }
    /** Dialogs of the app itself may appear at any time. */
    const isAct = (node) =>
      (ACTS.test(nameOf(node.callee)) || acting.has(nameOf(node.callee))) &&
      !sourceCode.getText(node).includes('isAppWide: true')
    const isForeign = ({ type, callee }) =>
      type !== 'CallExpression' || !(SAFE.test(nameOf(callee)) || staying.has(nameOf(callee)))

    function analyze(body) {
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
        // A function also acts if it calls one that does, so repeat until nothing new is found.
        for (let known = -1; known !== acting.size + staying.size;) {
          known = acting.size + staying.size
          for (const { name, body } of functions) {
            const { actsAtOnce, waits } = analyze(body)
            if (name && actsAtOnce) acting.add(name)
            if (name && actsAtOnce && !waits) staying.add(name)
          }
        }
        for (const { body } of functions)
          for (const node of analyze(body).late)
            report({ node, message: 'Another page may be open by now. Await the response with `page.whenVisible(…)`.' })
      },
    }
  },
}
