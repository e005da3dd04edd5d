import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { Dictionary, type DictionaryValue } from './Dictionary';
import type { DictionaryValuesParams } from './DictionaryReadStrategy';
import type { DictionaryRepository } from './DictionaryRepository';

/** A read that fails rejects: an empty answer would look like a dictionary without values. */
export class DictionaryQuery {
  constructor(private readonly repository: Pick<DictionaryRepository, 'read'>) {}

  async getWhereDictionaries(options?: ReadOptions): Promise<Dictionary[]> {
    const found = await this.repository.read([], (strategy) => strategy.getWhereDictionaries(options));
    return EntityMapper.toDomainEntities(Dictionary, found);
  }

  async getById(id: string | null | undefined): Promise<Dictionary | undefined> {
    return (await this.getDictionariesByIds(id ? [id] : []))[0];
  }

  /** By name. The values come only when they are asked for, since a dictionary may hold thousands. */
  async getDictionariesByIds(ids: readonly string[] | null | undefined, withValues = false): Promise<Dictionary[]> {
    if (!ids?.length) return [];
    const found = await this.repository.read(ids, (strategy) => strategy.getDictionariesByIds(ids, withValues));
    return EntityMapper.toDomainEntities(Dictionary, found);
  }

  getDictionaryValuesByType(dictionaryType: string, params?: DictionaryValuesParams): Promise<DictionaryValue[]> {
    return this.repository.read([dictionaryType], (strategy) =>
      strategy.getDictionaryValuesByType(dictionaryType, params),
    );
  }

  async getDictionaryValuesByIds(
    dictionaryType: string,
    ids: readonly (string | number)[],
  ): Promise<DictionaryValue[]> {
    if (!ids.length) return [];
    return this.repository.read(
      [dictionaryType],
      (strategy) => strategy.getDictionaryValuesByIds(dictionaryType, ids),
      (found) => found.length >= ids.length,
    );
  }

  getDictionaryValueById(dictionaryType: string, id: string | number): Promise<DictionaryValue | undefined> {
    return this.repository.read([dictionaryType], (strategy) => strategy.getDictionaryValueById(dictionaryType, id));
  }
}
