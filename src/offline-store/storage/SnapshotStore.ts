/** Keeps whole values by folder and name. Failures are `StorageFailure`s. */
export interface SnapshotStore {
  isEnable(): boolean;
  /** Rejects with the code `NOT_FOUND_ERR` if there is no such value. */
  read(name: string, folder: string): Promise<unknown>;
  write(name: string, folder: string, value: unknown, itemsPerFile?: number): Promise<void>;
  remove(name: string, folder: string): Promise<void>;
}
