/** Ready words for a talk with a customer, in groups. */
export const blankScriptGroup = { id: 0, name: '', script: [{ id: 0, title: '', brief: '', content: '' }] }

export type ScriptGroup = typeof blankScriptGroup

/** Whose they are, in the order of the tabs; the server counts them from 1. */
export const scriptKinds = ['模板话术', '企业话术', '个人话术']
