import isEqual from 'fast-deep-equal';
import { connect } from '../../local/server/http/connect.ts';
import type { Space } from '../steps/journey.ts';
import type { Member } from './Member.ts';

type Items = readonly Readonly<Record<string, unknown>>[];

const PATHS = {
  project: '/nrs/project',
  folder: '/nrs/folder',
  plan: '/nrs/plan',
  sheet: '/nrs/sheet',
  task: '/nrs/task',
  comment: '/nrs/comment',
  attachment: '/nrs/attachment',
  annotation: '/nrs/annotation',
  assignment: '/nrs/assignment',
  formInstance: '/platform/form-instances',
} as const;
type Type = keyof typeof PATHS;
const TYPES = Object.keys(PATHS) as Type[];

/** What the app works out for itself. */
const DERIVED = new Set(['parentId', 'parentType', 'projectId', 'planId', 'escapedName', 'isRemoved', 'restoredDate']);
const SHOWN_DIFFERENCES = 5;

/** The phone's tables hold lists and records as escaped text, and do not tell an empty value from a missing one. */
function plain(value: unknown): unknown {
  if (typeof value === 'string' && /^[[{]/.test(value)) return plain(JSON.parse(JSON.parse(`"${value}"`) as string));
  if (typeof value === 'string') return value.replace(/^http.*\/storage\//, '') || undefined;
  if (typeof value === 'object' && value && !Object.keys(value).length) return undefined;
  return value ?? undefined;
}

function compare(held: Items, server: Items): string[] {
  const byId = new Map(held.map((item) => [item.id, item]));
  const known = new Set(server.map(({ id }) => id));
  const extra = held.filter(({ id }) => !known.has(id)).map((item) => `has ${JSON.stringify(item).slice(0, 300)}`);
  const others = server.flatMap((item) => {
    const own = byId.get(item.id);
    if (!own) return `lacks ${JSON.stringify(item).slice(0, 300)}`;
    const names = Object.keys(own).filter(
      (name) => !DERIVED.has(name) && !isEqual(plain(own[name]), plain(item[name])),
    );
    return names.map(
      (name) => `${item.id as string}.${name}: ${JSON.stringify(own[name])}, not ${JSON.stringify(item[name])}`,
    );
  });
  return [...extra, ...others];
}

/** What the session holds in the older store, in the caches of the contexts and in the phone's tables. */
const readHeld = (member: Member, type: Type, ids: readonly string[]) =>
  member.page.evaluate(
    async ([name, known]) => {
      const { AppStore, contexts } = globalThis.localServices;
      const inMemory: Record<string, unknown>[] = [];
      if (name !== 'assignment' && name !== 'formInstance') {
        AppStore.walkInEntitiesSync({
          type: name,
          onEntity(item) {
            // Projects, folders and plans share one list.
            if (item.type === name) inMemory.push({ ...item });
          },
        });
      }
      const entities: object[] = await contexts.queryByType(name).getByIds(known);
      const read = (entity: object) => {
        const { fields } = entity.constructor as unknown as { fields: object };
        return Object.fromEntries(Object.keys(fields).map((field) => [field, entity[field as keyof object]]));
      };
      const rows = await globalThis.localPhone?.realmDatabase.read({ type: name, query: [] });
      return { store: inMemory, cache: entities.map(read), rows };
    },
    [type, ids] as const,
  );

/** Where a session differs from what the server gives its user. */
export async function findDifferences(space: Space, member: Member): Promise<string[]> {
  const connection = await connect(space.url, member.user);
  const ofTypes = await Promise.all(
    TYPES.map(async (type) => {
      const server = (await connection.send('GET', PATHS[type])).body as { id: string }[];
      const { store, cache, rows } = await readHeld(
        member,
        type,
        server.map(({ id }) => id),
      );
      const isInStore = type !== 'assignment' && type !== 'formInstance';
      return Object.entries({ ...(isInStore && { store }), cache, ...(rows && { rows }) }).flatMap(([place, held]) =>
        compare(held as Items, server)
          .slice(0, SHOWN_DIFFERENCES)
          .map((difference) => `${member.name}, ${place}, ${type}: ${difference}`),
      );
    }),
  );
  const [shown, wanted] = await Promise.all([member.screen.read(member.page), member.screen.ask(connection)]);
  const isSame = isEqual(shown.toSorted(), wanted.toSorted());
  const onScreen = `${member.name} sees ${JSON.stringify(shown)}, not ${JSON.stringify(wanted)}`;
  return [...ofTypes.flat(), ...(isSame ? [] : [onScreen])];
}
