import { makeObservable, observableStruct, runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { withNames } from './withNames';

/** The dictionary that every form field of the type "status" chooses from. */
export const STATUS_DICTIONARY = 'status';

/** The organisation's statuses, in the order of their dictionary. */
class Statuses {
  values: readonly DictionaryValue[] = [];
  private readonly reads = latestOnly();

  constructor() {
    // Every cell of a board reads them: an equal answer must not draw thousands of cells again.
    makeObservable(this, { values: observableStruct });
  }

  install(): void {
    onEvents(CalverinEvents.onLogout, () => this.take());
  }

  take(values: readonly DictionaryValue[] = []): void {
    this.reads.drop();
    runInAction(() => (this.values = withNames(values)));
  }

  /** For a form that is being opened. Nobody announces a new status. */
  async load(): Promise<void> {
    const isNewest = this.reads.next();
    try {
      await awaitStartContexts();
      const dictionaries = DomainContextProvider.queryByType(ObjectType.DICTIONARY);
      const values = await dictionaries.getDictionaryValuesByType(STATUS_DICTIONARY);
      if (isNewest()) this.take(values);
    } catch (failure) {
      logFailure('the statuses could not be read', failure);
    }
  }

  /** A form may have stored the id as a text or as a number. */
  find(id: unknown): DictionaryValue | undefined {
    return this.values.find((value) => String(value.id) === String(id));
  }
}

export const statuses = new Statuses();
