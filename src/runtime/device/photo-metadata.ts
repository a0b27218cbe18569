/** JPEG segments in which cameras and programs store metadata, such as the location (APP1 and APP13). */
const METADATA = [0xffe1, 0xffed]
const IMAGE_DATA = 0xffda
const ORIENTATION = 0x0112
const EXIF = [0x45, 0x78, 0x69, 0x66, 0, 0]
const HEAD = 4

/** Returns the Exif orientation, 1 to 8. Without it, portrait photos would be shown on their side. */
function orientationIn(segment: DataView): number {
  try {
    if (!EXIF.every((byte, index) => segment.getUint8(HEAD + index) === byte)) return 1
    const start = HEAD + EXIF.length
    const little = segment.getUint16(start) === 0x4949
    const first = start + segment.getUint32(start + 4, little) + 2
    const fields = Array.from({ length: segment.getUint16(first - 2, little) }, (_, index) => first + index * 12)
    const field = fields.find((field) => segment.getUint16(field, little) === ORIENTATION)
    return field === undefined ? 1 : segment.getUint16(field + 8, little)
  } catch {
    // Broken metadata, with offsets beyond its end.
    return 1
  }
}

/** Returns a metadata segment that contains only the orientation. */
function orientationSegment(orientation: number): ArrayBuffer {
  const tiff = [0x4d4d, 42, 0, 8, 1, ORIENTATION, 3, 0, 1, orientation, 0, 0, 0]
  const segment = new DataView(new ArrayBuffer(HEAD + EXIF.length + tiff.length * 2))
  segment.setUint16(0, 0xffe1)
  segment.setUint16(2, segment.byteLength - 2)
  EXIF.forEach((byte, index) => segment.setUint8(HEAD + index, byte))
  tiff.forEach((value, index) => segment.setUint16(HEAD + EXIF.length + index * 2, value))
  return segment.buffer
}

/**
 * Removes the metadata of a JPEG, such as place and time, except for its orientation. The image data isn't changed.
 * Other files are returned as they are.
 */
export async function stripMetadata(file: File): Promise<File> {
  if (file.type !== 'image/jpeg') return file
  const bytes = await file.arrayBuffer()
  const photo = new DataView(bytes)
  const kept = [bytes.slice(0, 2)]
  let orientation = 1
  let at = 2
  while (at + HEAD <= bytes.byteLength && photo.getUint16(at) !== IMAGE_DATA) {
    const kind = photo.getUint16(at)
    const end = at + 2 + photo.getUint16(at + 2)
    if (kind < 0xff00 || end > bytes.byteLength) return file
    if (!METADATA.includes(kind)) kept.push(bytes.slice(at, end))
    else if (orientation === 1) orientation = orientationIn(new DataView(bytes, at, end - at))
    at = end
  }
  if (orientation !== 1) kept.splice(1, 0, orientationSegment(orientation))
  return new File([...kept, bytes.slice(at)], file.name, { type: file.type, lastModified: file.lastModified })
}
