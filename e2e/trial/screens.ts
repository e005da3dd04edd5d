import type { Page } from 'playwright-core';
import type { Connection } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openTaskTab } from '../steps/openTaskTab.ts';
import { addressOf } from '../steps/projectPages.ts';

/** A page that stays open all the time and has to follow what happens. */
export interface Screen {
  address: string;
  open: (page: Page) => Promise<unknown>;
  /** What it shows, in any order. */
  read: (page: Page) => Promise<string[]>;
  /** What it should show. */
  ask: (server: Connection) => Promise<string[]>;
}

interface Task {
  ancestry: string;
  state: string;
  code: string;
}

/** Always there, since its dialog is open. */
export const OPEN_TASK = idOf('task 0');
const STATES = ['opened', 'completed', 'verified'];

const taskList: Screen = {
  address: addressOf('project-remarks', projects.house1),
  open: (page) => page.locator('.page-project-remarks .task-code').first().waitFor(),
  async read(page) {
    const list = page.locator('.page-project-remarks');
    const counts = await list.locator('.remark-groups .count-indicator').allTextContents();
    const codes = await list.locator('.task-section[data-state=opened] .task-code').allTextContents();
    return [...counts.map((count, index) => `${STATES[index]}: ${count}`), ...codes];
  },
  async ask(server) {
    const tasks = (await server.read<Task[]>('/task')).filter(({ ancestry }) => ancestry.includes(projects.house1.id));
    const ofState = (wanted: string) => tasks.filter(({ state }) => state === wanted);
    return [
      ...STATES.map((state) => `${state}: ${ofState(state).length}`),
      ...ofState('opened').map(({ code }) => code),
    ];
  },
};

const comments: Screen = {
  address: `#/edit-task/task-id=${OPEN_TASK}`,
  open: (page) => openTaskTab(page, 'Comments'),
  read: (page) => page.getByRole('dialog').locator('li p').allTextContents(),
  async ask(server) {
    const all = await server.read<{ ancestry: string; text: string }[]>('/comment');
    return all.filter(({ ancestry }) => ancestry.includes(OPEN_TASK)).flatMap(({ text }) => text.split('<br/>'));
  },
};

export const screens = { taskList, comments };
