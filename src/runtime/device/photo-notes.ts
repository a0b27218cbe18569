/** The parts of a JPEG in which cameras and programs note what they know, the place of the photo among it. */
const NOTES = [0xffe1, 0xffed]
const IMAGE = 0xffda
const ORIENTATION = 0x0112
const EXIF = [0x45, 0x78, 0x69, 0x66, 0, 0]
const HEAD = 4

/** Which way up the photo stands, 1 to 8. Without it, a phone's portrait would lie on its side. */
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
    // A broken note, whose offsets lie beyond its end.
    return 1
  }
}

/** A note that says nothing else. */
function orientationNote(turn: number): ArrayBuffer {
  const tiff = [0x4d4d, 42, 0, 8, 1, ORIENTATION, 3, 0, 1, turn, 0, 0, 0]
  const note = new DataView(new ArrayBuffer(HEAD + EXIF.length + tiff.length * 2))
  note.setUint16(0, 0xffe1)
  note.setUint16(2, note.byteLength - 2)
  EXIF.forEach((sign, place) => note.setUint8(HEAD + place, sign))
  tiff.forEach((value, place) => note.setUint16(HEAD + EXIF.length + place * 2, value))
  return note.buffer
}

/** The same photo, to the last dot, without a word on where and when it was taken. What is no JPEG stays as it is. */
export async function withoutNotes(file: File): Promise<File> {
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
