import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

const hash = (password: string, salt: string) => scryptSync(password, salt, 32, { N: 1024 })

export function seal(password: string): string {
  const salt = randomBytes(12).toString('hex')
  return `${salt}:${hash(password, salt).toString('hex')}`
}

export function opens(secret: string, password: string): boolean {
  const [salt, sealed] = secret.split(':')
  return !!salt && !!sealed && timingSafeEqual(hash(password, salt), Buffer.from(sealed, 'hex'))
}
