interface Point {
  latitude: number
  longitude: number
}

const earthRadius = 6378245
const flattening = 0.006693421622965943

const inChina = ({ latitude, longitude }: Point) =>
  longitude > 72.004 && longitude < 137.8347 && latitude > 0.8293 && latitude < 55.8271

/** Offset of Chinese maps (GCJ-02) in metres, at a distance in degrees from 105° east, 35° north. */
function shift(x: number, y: number) {
  const { PI, sin, sqrt, abs } = Math
  const wave = (at: number, parts: [amplitude: number, frequency: number][]) =>
    parts.reduce((sum, [amplitude, frequency]) => sum + ((amplitude * 2) / 3) * sin(at * frequency * PI), 0)
  const common = wave(x, [
    [20, 6],
    [20, 2],
  ])
  return {
    north:
      -100 +
      2 * x +
      3 * y +
      0.2 * y * y +
      0.1 * x * y +
      0.2 * sqrt(abs(x)) +
      common +
      wave(y, [
        [20, 1],
        [40, 1 / 3],
        [160, 1 / 12],
        [320, 1 / 30],
      ]),
    east:
      300 +
      x +
      2 * y +
      0.1 * x * x +
      0.1 * x * y +
      0.1 * sqrt(abs(x)) +
      common +
      wave(x, [
        [20, 1],
        [40, 1 / 3],
        [150, 1 / 12],
        [300, 1 / 30],
      ]),
  }
}

/** Converts a satellite position (WGS-84) to the grid of Chinese maps (GCJ-02). */
export function toChinaGrid({ latitude, longitude }: Point): Point {
  if (!inChina({ latitude, longitude })) return { latitude, longitude }
  const { north, east } = shift(longitude - 105, latitude - 35)
  const angle = (latitude / 180) * Math.PI
  const bulge = 1 - flattening * Math.sin(angle) ** 2
  const degrees = 180 / Math.PI
  return {
    latitude: latitude + (north * degrees) / ((earthRadius * (1 - flattening)) / bulge ** 1.5),
    longitude: longitude + (east * degrees) / ((earthRadius / Math.sqrt(bulge)) * Math.cos(angle)),
  }
}
