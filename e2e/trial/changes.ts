import type { Page } from 'playwright-core';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects, sheets } from '../../local/server/sample/places.ts';
import type { Item } from '../../local/server/state/Item.ts';
import { accountOf } from '../steps/loginPage.ts';
import type { Member } from './Member.ts';

/** A change that is about to be made. */
export interface Change {
  story: string;
  /** The values that it sets, by their names in `readServer`. */
  sets: Record<string, unknown>;
  run: (page: Page) => Promise<unknown>;
}

/** What the members have made or found, and who alone may change a given value of it. */
export interface Work {
  tasks: { id: string; keeper?: Member }[];
  forms: string[];
}

export interface Choice {
  member: Member;
  /** The member's place among all. */
  index: number;
  work: Work;
  /** A number that no other change has. */
  serial: number;
  seed: number;
  pick: <Value>(values: readonly Value[]) => Value;
  random: () => number;
}

type ChangeMaker = (choice: Choice) => Change | undefined;

const { house1, house2, sectionA, sectionB, parking, quay } = projects;
const TASK_PLACES: readonly Item[] = [sectionA, sectionA, sectionB, house2, parking];
/** The parking may be archived, and then takes no task that lies elsewhere. */
const MOVE_PLACES = TASK_PLACES.filter((each) => each !== parking);
const SHEETS: readonly Item[] = [sheets.firstFloor, sheets.slab, sheets.typicalFloor];
/** Each session has fields of its own: two who change one field at a time would only show that the later one wins. */
const TASK_FIELDS = ['description', 'proposal', 'location', 'actNumber'] as const;
const FORM = idOf('form delivery');
/** One for each session that may change them. */
const ROLES = ['workers', 'designers', 'safety'];
const WORKERS = ['belova@stroygrad', 'ilyin@stroygrad', 'lapin@stroygrad', 'koroleva@stroygrad'].map((email) =>
  idOf(`${email}.example`),
);

const place = ({ id, type }: Item) => ({ id, type });
const pinAt = (random: () => number) => [{ x: Math.round(random() * 2000), y: Math.round(random() * 1500) }];

const createTask: ChangeMaker = ({ member, work, serial, seed, pick, random }) => {
  const id = idOf(`trial ${seed} task ${serial}`);
  const title = `Task ${serial}`;
  const isPinned = random() < 0.4;
  const parent = isPinned ? pick(SHEETS) : pick(TASK_PLACES);
  const points = isPinned ? pinAt(random) : null;
  work.tasks.push({ id, keeper: member });
  return {
    story: `makes task ${serial} at "${parent.name as string}"`,
    sets: {
      [`task ${id} title`]: title,
      [`task ${id} parent`]: parent.id,
      [`task ${id} owner`]: accountOf(member.user).id,
    },
    run: (page) =>
      page.evaluate(
        ({ id, title, parent, points }) => {
          const { findShown, contexts, PathUtils } = globalThis.localServices;
          const ancestry = PathUtils.getEntityPath(findShown(parent));
          return contexts.controllerByType('task').createTask({ id, title, ancestry, points });
        },
        { id, title, parent: place(parent), points },
      ),
  };
};

const editTask: ChangeMaker = ({ member, index, work, serial, pick }) => {
  const { id, keeper } = pick(work.tasks);
  const field = keeper === member && serial % 3 === 0 ? 'title' : TASK_FIELDS[index]!;
  const value = `${field} ${serial}`;
  return {
    story: `writes "${value}" into ${id}`,
    sets: { [`task ${id} ${field}`]: value },
    run: (page) =>
      page.evaluate(
        ({ id, field, value }) =>
          globalThis.localServices.contexts.controllerByType('task').updateTask(id, { [field]: value }),
        { id, field, value },
      ),
  };
};

/** Everybody may do so, and all agree in the end. */
const setState: ChangeMaker = ({ work, pick }) => {
  const { id } = pick(work.tasks);
  const state = pick(['opened', 'completed', 'verified']);
  return {
    story: `sets ${id} to ${state}`,
    sets: {},
    run: (page) =>
      page.evaluate(
        ({ id, state }) => globalThis.localServices.contexts.controllerByType('task').updateTask(id, { state }),
        { id, state },
      ),
  };
};

const moveTask: ChangeMaker = ({ member, work, pick, random }) => {
  const own = work.tasks.filter(({ keeper }) => keeper === member);
  if (!own.length) return undefined;
  const { id } = pick(own);
  const isPinned = random() < 0.6;
  const parent = isPinned ? pick(SHEETS) : pick(MOVE_PLACES);
  const points = isPinned ? pinAt(random) : null;
  return {
    story: `${isPinned ? 'pins' : 'moves'} ${id} to "${parent.name as string}"`,
    sets: { [`task ${id} parent`]: parent.id },
    run: (page) =>
      page.evaluate(
        async ({ id, parent, points }) => {
          const { findShown, contexts } = globalThis.localServices;
          const found = findShown(parent);
          const tasks = contexts.controllerByType('task');
          if (points) await tasks.addTaskToSheet({ id }, points, found);
          else await tasks.removeTaskFromSheet({ id }, found);
        },
        { id, parent: place(parent), points },
      ),
  };
};

/** A phone restores nothing here: it can only do so online, and an earlier removal may still wait on it. */
const archiveTask: ChangeMaker = ({ member, work, pick, random }) => {
  const own = work.tasks.filter(({ keeper }) => keeper === member);
  if (!own.length || member.user === 'clarke') return undefined;
  const { id } = pick(own);
  const isArchived = member.isPhone || random() < 0.5;
  return {
    story: `${isArchived ? 'archives' : 'restores'} ${id}`,
    sets: { [`task ${id} archived`]: isArchived || undefined },
    run: (page) =>
      page.evaluate(
        async ({ id, isArchived }) => {
          const { findShown, contexts } = globalThis.localServices;
          // Its creation may have failed, and the server removes what it does not have without a word.
          if (isArchived) findShown({ id, type: 'task' });
          const tasks = contexts.controllerByType('task');
          const isDone = await (isArchived ? tasks.archiveTasks([id]) : tasks.restoreTasks([{ id }]));
          if (!isDone) throw new Error('refused');
        },
        { id, isArchived },
      ),
  };
};

const comment: ChangeMaker = ({ member, work, serial, pick }) => {
  const { id } = pick(work.tasks);
  const text = `Comment ${serial}`;
  return {
    story: `writes "${text}" under ${id}`,
    sets: { [`comment ${text}`]: `${accountOf(member.user).id} under ${id}` },
    run: (page) =>
      page.evaluate(
        ({ id, text }) => {
          const { findShown, contexts } = globalThis.localServices;
          return contexts.controllerByType('comment').createComment(findShown({ id, type: 'task' }), text);
        },
        { id, text },
      ),
  };
};

const addPhoto: ChangeMaker = ({ member, work, serial, pick }) => {
  const { id } = pick(work.tasks);
  const name = `Photo ${serial}.png`;
  return {
    story: `adds "${name}" to ${id}`,
    sets: { [`photo ${name}`]: `${accountOf(member.user).id} under ${id}` },
    run: (page) =>
      page.evaluate(
        async ({ id, name }) => {
          const { findShown, contexts, Broadcast, UploaderEvents } = globalThis.localServices;
          const task = findShown({ id, type: 'task' });
          const files = contexts.controllerByType('attachment');
          // A browser keeps no file over a reload.
          const isKept = new Promise<void>((resolve) => {
            const onKept = (upload: { data: { originalName?: string } }) => {
              if (upload.data.originalName === name) resolve();
            };
            if (globalThis.localPhone) Broadcast.on(UploaderEvents.onPreprocessDone, onKept);
            else Broadcast.on(UploaderEvents.onDoneUpload, ({ item }) => onKept(item));
          });
          const file = new File([`the picture ${name}`], name, { type: 'image/png' });
          files.createNewAttachment(task, files.createUploadObjectFromFile(file));
          await isKept;
        },
        { id, name },
      ),
  };
};

const createForm: ChangeMaker = ({ member, work, serial, seed }) => {
  const id = idOf(`trial ${seed} form ${serial}`);
  const title = `Form ${serial}`;
  work.forms.push(id);
  return {
    story: `fills form ${serial}`,
    sets: { [`form ${id} title`]: title, [`form ${id} owner`]: accountOf(member.user).id },
    run: (page) =>
      page.evaluate(
        async ({ id, title, formId }) => {
          const forms = globalThis.localServices.contexts.controllerByType('formInstance');
          await forms.createFormInstance(await forms.createEntity({ id, title, formId, data: { waybill: title } }));
        },
        { id, title, formId: FORM },
      ),
  };
};

/** Either a field that this session alone changes, or a row of a list to which all add. */
const editForm: ChangeMaker = ({ index, work, serial, pick, random }) => {
  if (!work.forms.length) return undefined;
  const id = pick(work.forms);
  const field = random() < 0.5 ? `note${index}` : 'rows';
  const value = `Note ${serial}`;
  return {
    story: `writes "${value}" into the ${field} of form ${id}`,
    sets: { [`form ${id} ${field === 'rows' ? value : field}`]: field === 'rows' ? 1 : value },
    run: (page) =>
      page.evaluate(
        async ({ id, field, value }) => {
          const { contexts } = globalThis.localServices;
          const instance = (await contexts.queryByType('formInstance').getFormInstanceById(id))!;
          const { rows = [] } = instance.data as { rows?: string[] };
          instance.data = { ...instance.data, [field]: field === 'rows' ? [...rows, value] : value };
          await contexts.controllerByType('formInstance').updateFormInstance(instance);
        },
        { id, field, value },
      ),
  };
};

const changeRole: ChangeMaker = ({ member, index, pick, random }) => {
  if (member.user === 'clarke') return undefined;
  // This role gives the phone of `clarke` a whole project, and its loss takes the project away.
  const isOwnProject = member.user === 'admin' && random() < 0.6;
  const project = isOwnProject ? quay : house2;
  const role = isOwnProject ? 'inspectors' : ROLES[index]!;
  const userId = isOwnProject ? accountOf('clarke').id : pick(WORKERS);
  const isMember = random() < 0.5;
  const roleId = idOf(`role ${role}`);
  return {
    story: `${isMember ? 'gives' : 'takes'} the role "${role}" ${isMember ? 'to' : 'from'} ${userId}`,
    sets: { [`role ${roleId} ${project.id} ${userId}`]: isMember || undefined },
    run: (page) =>
      page.evaluate(
        ({ projectId, roleId, userId, isMember }) =>
          globalThis.localServices.RoleMembers[isMember ? 'add' : 'remove'](projectId, roleId, [userId]),
        { projectId: project.id, roleId, userId, isMember },
      ),
  };
};

const changeProject: ChangeMaker = ({ member, serial, pick, random }) => {
  if (member.user !== 'admin') return undefined;
  const kind = random();
  if (kind < 0.4) {
    const parent = pick([house1, house2]);
    return {
      story: `moves "Секция Б" to "${parent.name as string}"`,
      sets: { [`project ${sectionB.id} parent`]: parent.id },
      run: (page) =>
        page.evaluate(
          ({ id, parent }) => {
            const { findShown, contexts } = globalThis.localServices;
            return contexts.controllerByType('project').moveItems([{ id }], findShown(parent));
          },
          { id: sectionB.id, parent: place(parent) },
        ),
    };
  }
  if (kind < 0.7) {
    const name = `Project ${serial}`;
    return {
      story: `renames "Секция А" to "${name}"`,
      sets: { [`project ${sectionA.id} name`]: name },
      run: (page) =>
        page.evaluate(
          ({ id, name }) => globalThis.localServices.contexts.controllerByType('project').update(id, { name }),
          { id: sectionA.id, name },
        ),
    };
  }
  const isArchived = kind < 0.85;
  return {
    story: `${isArchived ? 'archives' : 'restores'} the parking`,
    sets: { [`project ${parking.id} archived`]: isArchived || undefined },
    run: (page) =>
      page.evaluate(
        async ({ id, isArchived }) => {
          const items = globalThis.localServices.contexts.controllerByType('project');
          await (isArchived ? items.archiveItems([id]) : items.restoreProject([id]));
        },
        { id: parking.id, isArchived },
      ),
  };
};

const FREQUENCIES: readonly [ChangeMaker, times: number][] = [
  [createTask, 3],
  [editTask, 4],
  [setState, 1],
  [moveTask, 2],
  [archiveTask, 1],
  [comment, 3],
  [addPhoto, 2],
  [createForm, 1],
  [editForm, 2],
  [changeRole, 1],
  [changeProject, 1],
];

/** Each as often as it is wanted. */
export const changes = FREQUENCIES.flatMap(([make, times]) => Array.from({ length: times }, () => make));
