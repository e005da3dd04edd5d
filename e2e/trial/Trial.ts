import type { Fault } from '../../local/server/http/Faults.ts';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { makeRandom } from '../../src/drawing-core/samplePlan.testing.ts';
import { awaitSync } from '../steps/flightMode.ts';
import { openApp, Space } from '../steps/journey.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { skipTime } from '../steps/passTimeUntil.ts';
import { changes, type Work } from './changes.ts';
import { Journal } from './Journal.ts';
import { Member } from './Member.ts';
import { findDifferences } from './readMirrors.ts';
import { readServer } from './readServer.ts';
import { OPEN_TASK, screens } from './screens.ts';

const SESSIONS = [
  { as: 'orlova', phone: false, screen: screens.taskList },
  { as: 'admin', phone: false, screen: screens.comments },
  { as: 'orlova', phone: true, screen: screens.comments },
  { as: 'clarke', phone: true, screen: screens.taskList },
] as const;
/** Tasks of the sample that all of them may see. */
const OLDER_TASKS = [1, 2, 3, 4, 5].map((index) => idOf(`task ${index}`));

const GATEWAY = { status: 502, body: '<html>Bad gateway</html>' };
const AWAY: Fault = { match: '*', drop: true, closeSockets: true };
const REPLAY: Fault = { match: 'GET /nrs/event/synchronization', to: 3, ...GATEWAY };
/** What the server does for some steps. */
const FAULTS: readonly Fault[] = [
  { match: '*', status: 500 },
  { match: '/nrs/*', ...GATEWAY },
  { match: 'PATCH *', drop: 'answer' },
  { match: 'POST *', drop: 'answer' },
  { match: 'PUT *', drop: 'answer' },
  { match: '*', delay: 1500 },
  // What gateways and networks answer in place of the server.
  { match: '*', status: 404, body: '404 page not found' },
  { match: '*', status: 429, body: { message: 'Too many requests' } },
  { match: '*', status: 200, body: '<!DOCTYPE html><html>Log in to the Wi-Fi</html>' },
];
const FAULTY_STEPS = 6;
const KEPT_STEPS = 60;
/** How long a step waits for what it has begun. Later steps come on top of it. */
const STEP_MS = 400;
/** In steps of ten seconds of the page's time. */
const LONGEST_END = 30;

/** Four sessions change one project at random under faults. Afterwards all must have what was confirmed. */
export class Trial {
  private readonly random: () => number;
  private readonly space = new Space();
  private readonly journal = new Journal();
  private readonly steps: string[] = [];
  private readonly work: Work = { tasks: [], forms: [] };
  private readonly open = new Set<Promise<unknown>>();
  private members: Member[] = [];
  private faultySteps = 0;
  /** What the server held before the first step. */
  private first: (key: string) => unknown = () => undefined;

  constructor(private readonly seed: number) {
    this.random = makeRandom(seed * 7919 + 1);
  }

  async run(count: number): Promise<void> {
    try {
      await this.begin();
      for (let serial = 1; serial <= count; serial++) await this.act(serial);
      await this.end();
    } catch (error) {
      const last = this.steps.slice(-KEPT_STEPS).join('\n  ');
      throw new Error(
        `The trial with seed ${this.seed} failed after ${this.steps.length} steps:\n  ${last}\n${String(error)}`,
      );
    }
  }

  private async begin(): Promise<void> {
    this.members = await Promise.all(
      SESSIONS.map(async ({ as, phone, screen }) => {
        const { page } = await openApp({ as, phone, space: this.space, clock: true });
        if (phone) await awaitSync(page);
        const member = new Member(page, as, phone, screen);
        await member.start();
        await member.show();
        await waitUntilQuiet(page);
        return member;
      }),
    );
    this.first = (await readServer(this.space)).get;
    const keepers = OLDER_TASKS.map((id, index) => ({ id, keeper: this.members[index % this.members.length] }));
    this.work.tasks.push({ id: OPEN_TASK }, ...keepers);
  }

  /** Returns the index of the step. */
  private note(step: string): number {
    return this.steps.push(step) - 1;
  }

  private pick = <Value>(values: readonly Value[]): Value => values[Math.floor(this.random() * values.length)]!;

  private async act(serial: number): Promise<void> {
    if (this.faultySteps === 1) await this.endFaults();
    else if (this.faultySteps) this.faultySteps--;
    const index = Math.floor(this.random() * this.members.length);
    const member = this.members[index]!;
    const chance = this.random();
    if (chance < 0.06) await this.beginFaults();
    else if (chance < 0.12) await this.interrupt(member);
    else if (chance < 0.2) await this.pass(1 + Math.floor(this.random() * 4));
    else await this.change(serial, index, member);
  }

  private async change(serial: number, index: number, member: Member): Promise<void> {
    const { random, pick, work, seed } = this;
    const change = pick(changes)({ member, index, work, serial, seed, pick, random });
    if (!change) return;
    await member.ensureLoggedIn();
    const finish = Object.entries(change.sets).map(([key, value]) => this.journal.begin(key, value, member.name));
    const step = this.note(`${serial}. ${member.name} ${change.story}`);
    const result = change.run(member.page).then(
      () => {
        this.steps[step] += ': confirmed';
        for (const tell of finish) tell('confirmed');
      },
      (failure: unknown) => void (this.steps[step] += `: ${String(failure).split('\n')[0]!.slice(0, 150)}`),
    );
    // In a browser, the upload of a photo to an archived task ends only when the task is restored.
    if (!change.story.startsWith('adds')) this.open.add(result);
    void result.finally(() => this.open.delete(result));
    await Promise.race([result, new Promise((resolve) => setTimeout(resolve, STEP_MS))]);
  }

  private async interrupt(member: Member): Promise<void> {
    if (!member.isPhone && this.random() < 0.5) {
      this.note(`the next change of a task by ${member.name} will be refused`);
      return member.refuseNextChange();
    }
    if (!member.isPhone) {
      this.note(`${member.name} reloads`);
      return member.reload();
    }
    if (this.random() < 0.5) {
      this.note(`${member.name} is killed`);
      return member.kill();
    }
    this.note(`${member.name} ${member.isOffline ? 'finds' : 'loses'} the network`);
    return member.setOffline(!member.isOffline);
  }

  private async beginFaults(): Promise<void> {
    await this.endFaults();
    this.faultySteps = 1 + Math.floor(this.random() * FAULTY_STEPS);
    const fault = this.random() < 0.3 ? AWAY : this.pick(FAULTS);
    this.note(`the server fails: ${JSON.stringify(fault)}`);
    await this.space.setFaults(fault);
  }

  private async endFaults(): Promise<void> {
    if (this.faultySteps) this.note('the server is well again, but for the replay');
    this.faultySteps = 0;
    await this.space.clearFaults();
    await this.space.setFaults(REPLAY);
  }

  private async pass(times: number): Promise<void> {
    this.note(`${times * 5} s pass`);
    for (let time = 0; time < times; time++) await Promise.all(this.members.map(({ page }) => skipTime(page)));
  }

  private async end(): Promise<void> {
    await this.space.clearFaults();
    for (const member of this.members) {
      if (member.isOffline) await member.setOffline(false);
      await member.ensureLoggedIn();
      await member.show();
    }
    await this.passUntilNobody('has unsent changes', (member) => member.readUnsentChanges());
    await Promise.all(this.open);
    this.note('all changes are sent');
    await this.expectConfirmed(/^project/);
    // With a project, all that lies in it counts as archived.
    await this.restore('project');
    await this.expectConfirmed(/^(?!project|photo)/);
    // A photo waits as long as its task is archived.
    await this.restore('task');
    await this.passUntilNobody('has unsent photos', (member) => member.readUnsentUploads());
    await this.expectConfirmed(/^photo/);
    await this.passUntilNobody('differs from the server', (member) => findDifferences(this.space, member));
  }

  private async restore(type: 'project' | 'task'): Promise<void> {
    const { archivedOf } = await readServer(this.space);
    const admin = await connect(this.space.url, 'admin');
    await admin.send('POST', '/nrs/archive/restore', { type, ids: archivedOf(type) });
  }

  private async expectConfirmed(keys: RegExp): Promise<void> {
    const { get } = await readServer(this.space);
    const lost = [...this.journal.expected(this.first)].flatMap(({ key, allowed, story }) =>
      keys.test(key) && !allowed.includes(get(key)) ? `${key} is ${JSON.stringify(get(key))} after ${story}` : [],
    );
    if (lost.length) throw new Error(`confirmed, and not on the server:\n  ${lost.join('\n  ')}`);
  }

  /** Lets the time of all pages pass until `find` finds nothing for any of them. */
  private async passUntilNobody(what: string, find: (member: Member) => Promise<string[]>): Promise<void> {
    for (let time = 0; ; time++) {
      const found = (await Promise.all(this.members.map(find))).flat();
      if (!found.length) return;
      if (time > LONGEST_END) throw new Error(`somebody still ${what}:\n  ${found.join('\n  ')}`);
      for (const _ of [1, 2]) await Promise.all(this.members.map(({ page }) => skipTime(page)));
    }
  }
}
