import { beforeEach, expect, test } from 'vitest';
import { encodePng } from '../../../sheets/encodePng.ts';
import { connect, type Connection } from '../../http/connect.ts';
import { serveForTests } from '../../serveForTests.ts';

type Place = Record<'id' | 'type' | 'ancestry' | 'name' | 'status', string>;

const server = await serveForTests();
let space: string;
let admin: Connection;
let count = 0;

beforeEach(async () => {
  space = `${server.url}/s/places-${count++}`;
  admin = await connect(space, 'admin');
});

const one = async (path: string) => (await admin.read<Place[]>(path))[0]!;
const pathOf = ({ id, type, ancestry }: Place) => `${ancestry}/${id}:${type.toUpperCase()}`;
const namesBelow = async (type: string, place: Place) =>
  (await admin.read<Place[]>(`/${type}?parentPath=${pathOf(place)}`)).map(({ name }) => name);
const eventsOf = async ({ id }: Place) =>
  (await admin.read<{ eventType: string; changes: unknown }[]>(`/event?objectId=${id}&sort=createDate:abc`)).map(
    ({ eventType }) => eventType,
  );
const upload = (path: string, file: File, fields: Record<string, string> = {}) => {
  const form = new FormData();
  for (const [name, value] of Object.entries({ ...fields, file })) form.append(name, value);
  return fetch(`${space}/nrs${path}`, { method: 'POST', headers: { 'x-auth-token': admin.token }, body: form });
};

/** Schedules come with all other data, in chunks. */
async function scheduleOf(project: Place): Promise<Record<string, unknown>[]> {
  const readOlder = async (path: string) =>
    ((await admin.send('GET', `/rs/manifest/${path}`)).body as { response: Record<string, string> }).response;
  const { id, firstChunkId } = await readOlder('');
  const items: Place[] = [];
  for (let next = firstChunkId; next;) {
    const { structures, nextChunkId } = await readOlder(`${id}/chunk/${next}`);
    items.push(...(structures as unknown as Place[]));
    next = nextChunkId;
  }
  return items.filter(({ type, ancestry }) => type === 'mspTask' && ancestry.includes(project.id));
}

test('a project is copied with those below it, and with its documents when they are wanted', async () => {
  const house = await one('/project?name=Корпус 1');
  const copyOf = async (withDocuments: boolean) => {
    await admin.send('POST', '/nrs/project/copy', { ids: [house.id], withDocuments });
    return one('/project?name=Корпус 1 (копия)&sort=createdDate:cba');
  };
  const copy = await copyOf(false);
  expect([copy.ancestry, await eventsOf(copy)]).toEqual([house.ancestry, ['COPY']]);
  expect(await namesBelow('project', copy)).toEqual(['Секция А', 'Секция Б']);
  expect(await namesBelow('folder', copy)).toEqual([]);

  await admin.send('DELETE', '/nrs/project', [copy.id]);
  expect(await namesBelow('sheet', await copyOf(true))).toEqual(await namesBelow('sheet', house));
});

test('an uploaded plan is converted into sheets, and copied with them', async () => {
  const folder = await one('/folder?name=Electrical');
  await upload('/plan', new File(['%PDF'], 'Sockets.pdf'), { folderId: folder.id });
  const plan = await one('/plan?name=Sockets');
  expect([plan.ancestry, plan.status]).toEqual([pathOf(folder), 'CREATE']);
  await expect.poll(() => eventsOf(plan), { timeout: 5000 }).toEqual(['CREATE', 'CONVERSION_FINISH']);
  expect((await one('/plan?name=Sockets')).status).toBe('NORMAL');

  const other = await one('/folder?name=Узлы и детали');
  await admin.send('POST', '/nrs/plan/copy', { source: [plan.id], destination: [other.id] });
  expect(await namesBelow('plan', other)).toContain('Sockets');
  expect(await namesBelow('sheet', other)).toEqual(['Sockets']);
});

test('an uploaded picture becomes a sheet of its own shape', async () => {
  const picture = encodePng(40, 80, new Uint8Array(40 * 80 * 3));
  await upload('/plan', new File([picture], 'Sketch.png'), { folderId: (await one('/folder?name=Electrical')).id });
  await expect.poll(() => one('/sheet?name=Sketch'), { timeout: 5000 }).toBeDefined();
  const { size, urlConverted } = (await admin.read('/sheet?name=Sketch'))[0]!;
  expect(size).toEqual({ width: 3025, height: 6050 });
  const shown = await fetch(`${space}/storage/${String(urlConverted)}/images/picture`);
  expect(new Uint8Array(await shown.arrayBuffer())).toEqual(new Uint8Array(picture));
});

test('a new file changes the sheets of a plan, unless the plan has been erased meanwhile', async () => {
  const [erased, kept] = await admin.read<Place[]>('/plan');
  const picture = new File([encodePng(80, 40, new Uint8Array(80 * 40 * 3))], 'New.png');
  for (const { id } of [erased!, kept!]) await upload(`/plan/${id}/version`, picture);
  await admin.send('POST', '/nrs/archive/erase', { ids: [erased!.id], type: 'plan' });
  const sizes = async () => (await admin.read(`/sheet?parentPath=${pathOf(kept!)}`)).map(({ size }) => size);
  await expect.poll(sizes, { timeout: 5000 }).toEqual([{ width: 3025, height: 1513 }]);
  expect(await one('/plan?originalFileName=New.png')).toMatchObject({ id: kept!.id, status: 'NORMAL' });
});

test('a schedule brings a project for each of its stages, with the lines below it', async () => {
  const task = (name: string, level: number, more = '') =>
    `<Task><Name>${name}</Name><OutlineLevel>${level}</OutlineLevel>${more}</Task>`;
  const dates = '<Start>2027-03-01T08:00:00</Start><Finish>2027-03-05T17:00:00</Finish>';
  const tasks = [
    ...[task('Whole', 0), task('Frame &amp; roof', 1), task('Slab &#8470; 1', 2), task('Concrete', 3, dates)],
    ...['<Task><OutlineLevel>1</OutlineLevel></Task>', task('<![CDATA[Slab 2]]>', 2), task('Facade', 1)],
  ];
  const floor = await one('/project?name=Этаж 1');
  const file = (content: string) => new File([content], 'plan.xml');
  await upload(`/xml-project/${floor.id}`, file(`<Project>${tasks.join('')}</Project>`));
  expect(await namesBelow('project', floor)).toEqual(['Frame & roof', 'Facade']);
  const lines = await scheduleOf(floor);
  expect(lines.map(({ outlinePosition, name }) => [outlinePosition, name].join(' '))).toEqual([
    ...['1 Frame & roof', '1.1 Slab № 1', '1.1.1 Concrete', '1.2 Slab 2', '2 Facade'],
  ]);
  expect(lines[2]).toMatchObject({ start: Date.parse('2027-03-01T08:00'), finish: Date.parse('2027-03-05T17:00') });
  expect((await upload(`/xml-project/${floor.id}`, file('<a/>'))).status).toBe(400);
});

test('a relation belongs to the general sheet, and keeps its sheets under other names', async () => {
  const [general, sub] = [await one('/sheet?name=Генплан 1:500'), await one('/sheet?name=Фасад в осях 1–12')];
  const anchor = { top: 0, bottom: 1, left: 0, right: 1 };
  await admin.send('POST', '/nrs/sheet-relation', { genplanId: general.id, subplanId: sub.id, anchor });
  const kept = { ancestry: pathOf(general), genSheetId: general.id, anchor };
  expect(await one(`/sheet-relation?subSheetId=${sub.id}`)).toMatchObject(kept);
});
