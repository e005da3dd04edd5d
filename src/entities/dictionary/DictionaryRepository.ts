import isEqual from 'fast-deep-equal';
import type { DatabaseRow } from '~/kernel/bridge/PhoneBridge';
import { isCancelled } from '~/server/rest/failures/isCancelled';
import { isRefusal } from '~/server/rest/failures/isRefusal';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { RealmDatabaseWrapper } from '~/data/local-db/RealmDatabaseWrapper';
import { ContextMode } from '~/vocabulary/ContextMode';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DictionaryDatabaseReadStrategy } from './DictionaryDatabaseReadStrategy';
import type { DictionaryReadStrategy, PlainDictionary } from './DictionaryReadStrategy';

const TABLE = ObjectType.DICTIONARY;
const ALL = { pagination: { limit: -1 } };

/** An outdated answer came too late, and changes nothing. */
export type CopyOutcome = 'changed' | 'unchanged' | 'outdated';

/** Reads dictionaries from the content store or from the phone's copy, and keeps that copy. */
export class DictionaryRepository {
  mode: ContextMode = ContextMode.ONLINE;
  private readonly copy: DictionaryReadStrategy | undefined;
  /** The dictionaries whose values have never been read. The copy has no rows for them. */
  private missing: readonly string[] = [];
  /** The answer that the copy was made of, and how many rows it had then. */
  private copied: { found: readonly PlainDictionary[]; rows: number } | undefined;

  constructor(
    private readonly online: DictionaryReadStrategy,
    private readonly database?: Pick<RealmDatabaseWrapper, 'read' | 'replace' | 'delete' | 'count'>,
  ) {
    this.copy = database && new DictionaryDatabaseReadStrategy(database);
  }

  /** `names` are the dictionaries that `ask` is about. The copy may be too old for an answer that `isWhole` refuses. */
  async read<Answer>(
    names: readonly string[],
    ask: (strategy: DictionaryReadStrategy) => Promise<Answer>,
    isWhole: (answer: Answer) => boolean = () => true,
  ): Promise<Answer> {
    const { copy } = this;
    const isEnough = (answer: Answer) => isWhole(answer) || !OnlineCheck.isAnswering();
    const isCopied = this.mode === ContextMode.OFFLINE && !names.some((name) => this.missing.includes(name));
    // A purge empties the copy. Answering from it then would pass for an organisation without dictionaries.
    if (copy && isCopied && (await this.hasCopy())) {
      const answer = await ask(copy);
      if (isEnough(answer)) return answer;
    }
    try {
      return await ask(this.online);
    } catch (failure) {
      // One that the user may not read is missing from the copy for good, and must not cost him the others.
      const isFinal = isCancelled(failure) || (isRefusal(failure) && this.mode === ContextMode.ONLINE);
      if (!copy || isFinal || !(await this.hasCopy())) throw failure;
      const answer = await ask(copy);
      if (isEnough(answer)) return answer;
      throw failure;
    }
  }

  /** Reads everything before it changes a row, so that a failure costs none. */
  async updateCopy(isWanted: () => boolean): Promise<CopyOutcome> {
    const found = await this.online.getWhereDictionaries(ALL);
    if (!this.database || !isWanted()) return 'outdated';
    // A purge empties the table.
    const isCopied = isEqual(found, this.copied?.found) && (await this.database.count(TABLE)) === this.copied?.rows;
    if (!isWanted()) return 'outdated';
    if (isCopied) return 'unchanged';
    this.copied = undefined;
    const stored = (await this.database.read(TABLE, SpecificationUtils.findAll())) as unknown as PlainDictionary[];
    // After a logout the table is emptied, and must stay empty.
    if (!isWanted()) return 'outdated';
    const names = new Set(found.map(({ id }) => id));
    const gone = stored.map(({ id }) => id).filter((id) => !names.has(id));
    await this.database.replace(TABLE, found.filter(({ values }) => values) as unknown as DatabaseRow[]);
    this.missing = found
      .filter(({ id, values }) => !values && !stored.some((row) => row.id === id))
      .map(({ id }) => id);
    if (gone.length) await this.database.delete(TABLE, new FieldSpecification('id', Operators.ANY_OF, gone));
    this.copied = { found, rows: await this.database.count(TABLE) };
    return isWanted() ? 'changed' : 'outdated';
  }

  private async hasCopy(): Promise<boolean> {
    return (await this.database!.count(TABLE)) > 0;
  }
}
