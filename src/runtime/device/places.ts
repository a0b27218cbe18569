import { shallowRef } from 'vue'

export interface Point {
  latitude: number
  longitude: number
}

/** Parts of an address as reported by the phone; unknown ones are empty. */
export interface Address {
  province: string
  city: string
  district: string
  street: string
  streetNum: string
  poiName: string
}

export interface Place extends Point {
  name: string
  address: string
}

interface PlaceQuestion {
  keyword: string
  near: Point
  answer: (place: Place | undefined) => void
}

export const placeQuestion = shallowRef<PlaceQuestion>()

export function askPlace(keyword: string, near: Point): Promise<Place | undefined> {
  placeQuestion.value?.answer(undefined)
  return new Promise((resolve) => {
    const answer = (place: Place | undefined) => {
      placeQuestion.value = undefined
      resolve(place)
    }
    placeQuestion.value = { keyword, near, answer }
  })
}
