import { connect } from '../../local/server/http/connect.ts';
import type { Space } from '../steps/journey.ts';

interface Stored {
  id: string;
  ancestry?: string;
  archivedDate?: number;
  owner: string;
  text: string;
  originalName: string;
  data: object;
  path: string;
  roleId: string;
  userIds: string[];
}

interface ServerValues {
  get: (key: string) => unknown;
  /** The ids of the archived items of a type. */
  archivedOf: (type: string) => readonly string[];
}

const parentIn = (path = '') => path.split('/').at(-1)!.split(':')[0]!;

/** The server's values, by the names that `changes` give them. Who has made something twice is named twice. */
export async function readServer(space: Space): Promise<ServerValues> {
  const admin = await connect(space.url, 'admin');
  const read = async (path: string) => (await admin.send('GET', path)).body as Stored[];
  const values = new Map<string, unknown>();
  const archived = new Map<string, string[]>();
  const note = (type: string, item: Stored, fields: object) => {
    if (item.archivedDate) archived.set(type, [...(archived.get(type) ?? []), item.id]);
    const all = { ...fields, parent: parentIn(item.ancestry), archived: Boolean(item.archivedDate) || undefined };
    for (const [name, value] of Object.entries(all)) values.set(`${type} ${item.id} ${name}`, value);
  };
  const authors = new Map<string, string[]>();
  const count = (key: string, { owner, ancestry }: Stored) => {
    authors.set(key, [...(authors.get(key) ?? []), `${owner} under ${parentIn(ancestry)}`]);
    values.set(key, authors.get(key)!.join());
  };

  for (const task of await read('/nrs/task?includeArchived=true')) note('task', task, task);
  for (const project of await read('/nrs/project?includeArchived=true')) note('project', project, project);
  for (const form of await read('/platform/form-instances')) {
    const { rows = [] } = form.data as { rows?: string[] };
    const counts = Object.fromEntries(rows.map((row) => [row, rows.filter((other) => other === row).length]));
    note('form', form, { ...form, ...form.data, ...counts });
  }
  for (const comment of await read('/nrs/comment?includeArchived=true')) count(`comment ${comment.text}`, comment);
  const files = await read('/nrs/attachment?includeArchived=true');
  for (const file of files) count(`photo ${file.originalName}`, file);
  for (const { roleId, path, userIds } of await read('/nrs/assignment')) {
    for (const userId of userIds) values.set(`role ${roleId} ${parentIn(path)} ${userId}`, true);
  }
  return { get: (key) => values.get(key), archivedOf: (type) => archived.get(type) ?? [] };
}
