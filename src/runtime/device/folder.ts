/**
 * Private files of the app in IndexedDB, which survive a restart. Each call runs one request in its own transaction.
 */
export const folder =
  (name: string) =>
  <Result>(mode: IDBTransactionMode, work: (files: IDBObjectStore) => IDBRequest<Result>): Promise<Result> =>
    new Promise((resolve, reject) => {
      const opening = indexedDB.open(name, 1)
      opening.onupgradeneeded = () => opening.result.createObjectStore('files')
      opening.onerror = () => reject(opening.error)
      opening.onsuccess = () => {
        const base = opening.result
        const change = base.transaction('files', mode)
        const asked = work(change.objectStore('files'))
        change.oncomplete = () => {
          base.close()
          resolve(asked.result)
        }
        change.onabort = () => {
          base.close()
          reject(change.error)
        }
      }
    })
