/** File names by local path. A local path is a blob URL, which images and players can show and uploads can read. */
const names = new Map<string, string>()

export function createLocalPath(file: Blob, name = file instanceof File ? file.name : ''): string {
  const path = URL.createObjectURL(file)
  names.set(path, name)
  return path
}

export function revokeLocalPath(path: string) {
  URL.revokeObjectURL(path)
  names.delete(path)
}

const ending = (type: string) => /^\w+\/([\w-]+)/.exec(type)?.[1]?.replace('jpeg', 'jpg') ?? 'bin'

export async function readFile(path: string): Promise<File> {
  const answer = await fetch(path)
  if (!answer.ok) throw new Error(`${path} cannot be read`)
  const content = await answer.blob()
  return new File([content], names.get(path) || `file.${ending(content.type)}`, { type: content.type })
}
