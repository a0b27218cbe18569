import { defineStore } from 'pinia'
import { request } from '@/utils/request'

export interface EventTrace {
  /** Five digits that name the screen or action. */
  eventID: string | number
  ext: Record<string, unknown>
}

/** Tells the platform what its screens are used for. */
export const useEventTracking = defineStore('eventTracking', () => ({
  async updateEventTrace({ eventID, ext }: EventTrace) {
    await request({ url: '/apishop/shop/addEventTrace', method: 'POST', data: { eventID, ext } })
  },
}))
