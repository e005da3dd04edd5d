import type { DatabaseTable } from '~/kernel/bridge/PhoneBridge';
import type { DatabaseMark } from './DatabaseMarks';

/** The tables as the app of the last start knew them. */
export class TableStorage {
  constructor(private readonly stored: DatabaseMark<readonly DatabaseTable[]>) {}

  get(): readonly DatabaseTable[] | null {
    return this.stored.read();
  }

  async save(schemes: readonly DatabaseTable[]): Promise<void> {
    await this.stored.save(schemes);
  }
}
