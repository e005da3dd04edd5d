/*
 * Runs BimObjectsClass on a test engine with records kept in an array, and checks which status a
 * door ends up with. openCopy() opens the sheet but leaves place() to the test, so a change can
 * come before or after the list is on the sheet. change() plays somebody else's edit, while
 * `reads` and `written` collect the lookups by id and the writes.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ObjectRecord } from '~/drawing-core/sheet/SheetManifest';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { BimObject } from '~/entities/bim-object/BimObject';
import { Sheet } from '~/entities/sheet/Sheet';
import { planProfile } from '~/viewer/planProfile';
import { BimObjectEvents } from '~/vocabulary/events/entities/BimObjectEvents';
import { BimObjectsClass } from './BimObjects';

// open() installs the card on a new engine, and the card plays no part in these tests.
vi.mock('./BimObjectCard', () => ({ BimObjectCard: { install() {} } }));
afterEach(() => void vi.restoreAllMocks());

const PLAN = '/p:PROJECT/plan:PLAN';
/**
 * Each record is about the same door, so only the ancestry tells which sheet it belongs to.
 */
const make = (id: string, sheetId: string, status: string, statusUpdateDate: number) =>
  Object.assign(new BimObject(), {
    id,
    internalId: 'door',
    status,
    statusUpdateDate,
    ancestry: `${PLAN}/${sheetId}:SHEET`,
  });

/** Opens the sheet "copy", which has a door. Its records are read, but not placed yet. */
function openCopy(...records: BimObject[]) {
  const reads: string[] = [];
  const written: object[] = [];
  const write = async (changes: object) => {
    written.push(changes);
    return { id: 'written', ...changes };
  };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ create: write, update: write } as never);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({
    // Ignores the condition and returns the records of all sheets, so picking those of the open
    // sheet is left to setStatus().
    getWhere: async () => records,
    getByParentPath: async (path: string) => records.filter(({ ancestry }) => ancestry === path),
    getById: async (id: string) => {
      reads.push(id);
      return records.find((record) => record.id === id);
    },
  } as never);
  const engine = startTestEngine({ profile: planProfile });
  const door = { id: 'door', type: 'Door', components: [] } as unknown as ObjectRecord;
  const objects = new BimObjectsClass();
  objects.open(engine, Object.assign(new Sheet(), { id: 'copy', ancestry: PLAN }), {
    report() {},
  } as never);
  engine.elements.setElements([engine.parts.make('defObject', door, { layerGroup: 'objects', layerName: 'Doors' })!]);
  const change = async (record: BimObject) => {
    const known = records.findIndex(({ id }) => id === record.id);
    // A known id is replaced where it stands. For a new one findIndex gives -1, and the splice at
    // the end removes nothing and appends.
    records.splice(known < 0 ? records.length : known, 1, record);
    Broadcast.trig(BimObjectEvents.onUpdated, { id: record.id, ancestry: record.ancestry });
    // Gives the read that the event has started time to finish.
    await new Promise((resolve) => setTimeout(resolve));
  };
  return { objects, reads, written, change, getStatus: () => objects.getObject('door')!.status };
}

test('a status on a copied plan leaves the original alone, which has objects of the same ids', async () => {
  const { objects, reads, written, change, getStatus } = openCopy(make('first', 'original', 'accepted', 1));
  await objects.place();
  // The event's ancestry ends in the sheet "original", so the listener returns before any read by
  // id, and `reads` stays empty.
  await change(make('first', 'original', 'completed', 2));
  expect([getStatus(), reads]).toEqual([undefined, []]);
  await objects.setStatus('door', 'accepted');
  // The record "first" is not one of this sheet's, so a new one is created below "copy" instead of
  // "first" being updated.
  expect([getStatus(), written]).toMatchObject(['accepted', [{ internalId: 'door', parentId: 'copy' }]]);
});

test('of two records for one object the newer one counts, and is changed', async () => {
  const { objects, written, change, getStatus } = openCopy(
    make('b', 'copy', 'accepted', 2),
    make('a', 'copy', 'completed', 1),
  );
  await objects.place();
  // "b" with date 2 is taken first; "a" has another id and the older date 1, so it is passed over.
  expect(getStatus()).toBe('accepted');
  await change(make('a', 'copy', 'no-status', 1));
  expect(getStatus()).toBe('accepted');
  // Date 3 now beats the 2 of "b". From here on "a" is the newest record, and so the one that
  // setStatus() updates below.
  await change(make('a', 'copy', 'completed', 3));
  expect(getStatus()).toBe('completed');
  await objects.setStatus('door', 'accepted');
  expect(written).toMatchObject([{ id: 'a', status: 'accepted' }]);
});

test('a status that changes while the list is being read is newer than the list', async () => {
  const { objects, change, getStatus } = openCopy(make('a', 'copy', 'accepted', 1));
  // Comes before place(), so the id is only noted. place() takes the list first and then reads the
  // noted record again.
  await change(make('a', 'copy', 'completed', 2));
  await objects.place();
  // place() does not wait for those later reads, so the status has to be polled for.
  await vi.waitFor(() => expect(getStatus()).toBe('completed'));
});

test('a sheet does not wait for the statuses of a server that gives no answer, and gets them later', async () => {
  const isSilent = vi.spyOn(OnlineCheck, 'isSilent').mockReturnValue(true);
  const { objects, getStatus } = openCopy(make('a', 'copy', 'accepted', 1));
  await objects.place();
  // The read has ended with an empty list, so the door is on the sheet without a status.
  expect(getStatus()).toBeUndefined();
  isSilent.mockReturnValue(false);
  // Reads the list again and places it, without the sheet being opened anew.
  await objects.refill();
  expect(getStatus()).toBe('accepted');
});
