export * from './ranges'
export * from './stamps'
