import type { DatabaseTable } from '~/kernel/bridge/PhoneBridge';
import { LsStorage } from '~/kernel/storage/LsStorage';

/** The tables as the app of the last start knew them. */
export class TableStorage {
  constructor(
    private readonly stored: Pick<LsStorage<readonly DatabaseTable[]>, 'read' | 'save'> = new LsStorage('d-schemes'),
  ) {}

  get(): readonly DatabaseTable[] | null {
    return this.stored.read();
  }

  save(schemes: readonly DatabaseTable[]): void {
    this.stored.save(schemes);
  }
}
