import type { InjectionKey, Ref } from 'vue'

/** Shared by the whole chat, so that only one voice message plays at a time. */
export const playingKey: InjectionKey<{ playing: Readonly<Ref<string>>; play: (key: string, url: string) => void }> =
  Symbol('playing')
