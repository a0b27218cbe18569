/** Events of the phone. In a shell and in a browser, they arrive as `phone:…` events on `window`. */
export interface PhoneEvents {
  /** The user tapped a notice. */
  tap: Notice
  /** A notice arrived while the app was open. */
  notice: Notice
  /** The deep-link service woke the app. */
  wakeup: WakeUp
  /** The keyboard has opened or, with a height of 0, closed. */
  keyboard: { height: number }
}

export interface Notice {
  content: string
  payload: unknown
  /** iOS only: "receive" for a notice from the push service. */
  type?: string
}

export interface WakeUp {
  data?: { uo?: unknown; co?: unknown }
}

export function onPhone<Name extends keyof PhoneEvents>(name: Name, listener: (detail: PhoneEvents[Name]) => void) {
  const handler = (event: Event) => {
    if (event instanceof CustomEvent) listener(event.detail)
  }
  window.addEventListener(`phone:${name}`, handler)
  return () => window.removeEventListener(`phone:${name}`, handler)
}

export const emitPhoneEvent = <Name extends keyof PhoneEvents>(name: Name, detail: PhoneEvents[Name]) =>
  void window.dispatchEvent(new CustomEvent(`phone:${name}`, { detail }))
