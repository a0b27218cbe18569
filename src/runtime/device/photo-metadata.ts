/** JPEG segments in which cameras and programs store metadata, such as the location (APP1 and APP13). */
const NOTES = [0xffe1, 0xffed]
const IMAGE = 0xffda
const ORIENTATION = 0x0112
const EXIF = [0x45, 0x78, 0x69, 0x66, 0, 0]
const HEAD = 4

/** Returns the Exif orientation, 1 to 8. Without it, portrait photos would be shown on their side. */
function orientationIn(note: DataView): number {
  try {
    if (!EXIF.every((sign, place) => note.getUint8(HEAD + place) === sign)) return 1
    const start = HEAD + EXIF.length
    const little = note.getUint16(start) === 0x4949
    const first = start + note.getUint32(start + 4, little) + 2
    const fields = Array.from({ length: note.getUint16(first - 2, little) }, (_, place) => first + place * 12)
    const field = fields.find((field) => note.getUint16(field, little) === ORIENTATION)
    return field === undefined ? 1 : note.getUint16(field + 8, little)
  } catch {
    // Broken metadata, with offsets beyond its end.
    return 1
  }
}

/** Returns a metadata segment that contains only the orientation. */
function orientationNote(turn: number): ArrayBuffer {
  const tiff = [0x4d4d, 42, 0, 8, 1, ORIENTATION, 3, 0, 1, turn, 0, 0, 0]
  const note = new DataView(new ArrayBuffer(HEAD + EXIF.length + tiff.length * 2))
  note.setUint16(0, 0xffe1)
  note.setUint16(2, note.byteLength - 2)
  EXIF.forEach((sign, place) => note.setUint8(HEAD + place, sign))
  tiff.forEach((value, place) => note.setUint16(HEAD + EXIF.length + place * 2, value))
  return note.buffer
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
  let turn = 1
  let at = 2
  while (at + HEAD <= bytes.byteLength && photo.getUint16(at) !== IMAGE) {
    const kind = photo.getUint16(at)
    const end = at + 2 + photo.getUint16(at + 2)
    if (kind < 0xff00 || end > bytes.byteLength) return file
    if (!NOTES.includes(kind)) kept.push(bytes.slice(at, end))
    else if (turn === 1) turn = orientationIn(new DataView(bytes, at, end - at))
    at = end
  }
  if (turn !== 1) kept.splice(1, 0, orientationNote(turn))
  return new File([...kept, bytes.slice(at)], file.name, { type: file.type, lastModified: file.lastModified })
}
