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
        const database = opening.result
        const transaction = database.transaction('files', mode)
        const request = work(transaction.objectStore('files'))
        transaction.oncomplete = () => {
          database.close()
          resolve(request.result)
        }
        transaction.onabort = () => {
          database.close()
          reject(transaction.error)
        }
      }
    })
