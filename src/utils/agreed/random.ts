export function randomBetween(least: number, most: number): number {
  if (least < 0 || most <= 0 || most < least) return 0
  return least + Math.floor(Math.random() * (most - least + 1))
}
