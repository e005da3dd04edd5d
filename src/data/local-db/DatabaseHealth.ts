import { Operators } from '../core/specification/Operators';
import { FieldSpecification } from '../core/specification/FieldSpecification';
import { SpecificationUtils } from '../core/specification/SpecificationUtils';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { DatabaseRow } from '~/kernel/bridge/PhoneBridge';
import { InitTestValues, PartialTestValues, TestTable, TestTableEmbeddedFields, UpdatedTestValues } from './TestTable';
import type { EmbeddedFields } from './RealmQueryDataPerformer';
import type { RealmDatabaseWrapper } from './RealmDatabaseWrapper';

type Database = Pick<RealmDatabaseWrapper, 'initTables' | 'info' | 'create' | 'read' | 'delete' | 'dropTable'>;

const { tableName } = TestTable;
const COMPARED = ['id', 'number', 'float', 'string', 'timestampNumber'] as const;
const COMPARED_LISTS = ['array', 'arrayNumber'] as const;

const logger = makeLogger('test database');

function isSameRow(row: DatabaseRow, expected: DatabaseRow): boolean {
  const differing = [
    ...COMPARED.filter((name) => row[name] !== expected[name]),
    ...COMPARED_LISTS.filter((name) => {
      const [list, wanted] = [row[name], expected[name]] as unknown[][];
      return list?.[0] !== wanted![0] || list?.[1] !== wanted![1];
    }),
  ];
  if (differing.length) logger.error('wrong values', differing, row, expected);
  return !differing.length;
}

function makeSteps(database: Database): readonly [name: string, passes: () => Promise<boolean>][] {
  const { id } = PartialTestValues[0]!;
  const hasTable = async () => (await database.info()).tablesInfo.some(({ type }) => type === tableName);
  const readRow = async () => (await database.read(tableName, SpecificationUtils.findById(id)))[0];
  const writes = async (rows: readonly DatabaseRow[], expected: DatabaseRow) => {
    await database.create(tableName, rows);
    const row = await readRow();
    if (!row) throw new Error('a written row was not found');
    return isSameRow(row, expected);
  };
  return [
    ['init table', async () => (await database.initTables([TestTable]), hasTable())],
    ['write items', () => writes(InitTestValues, InitTestValues[1]!)],
    ['update items', () => writes(UpdatedTestValues, UpdatedTestValues[0]!)],
    ['partial update items', () => writes(PartialTestValues, { ...UpdatedTestValues[0], ...PartialTestValues[0] })],
    [
      'delete items',
      async () => {
        await database.delete(tableName, new FieldSpecification('id', Operators.EQ, id));
        return !(await readRow());
      },
    ],
    ['drop table', async () => (await database.dropTable(tableName), !(await hasTable()))],
  ];
}

export const DatabaseHealth = {
  /**
   * Proves that the phone's database stores and returns values as the app relies on. Never rejects. Enters the columns
   * of its own table into `embedded` meanwhile.
   */
  async checkDb(database: Database, embedded: EmbeddedFields): Promise<boolean> {
    let isSound = true;
    embedded.set(tableName, TestTableEmbeddedFields);
    try {
      for (const [name, passes] of makeSteps(database)) {
        const isPassed = await passes();
        if (isPassed) logger.info(`${name}: OK`);
        else logger.error(`${name}: ERROR`);
        isSound &&= isPassed;
      }
    } catch (error) {
      logger.error('the check was cut short', error);
      void database.dropTable(tableName).catch(() => {});
      isSound = false;
    }
    embedded.delete(tableName);
    return isSound;
  },
};
