import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { AppVersion } from '~/kernel/config/AppVersion';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ServerApiRevisionEvents } from '~/vocabulary/events/ServerApiRevisionEvents';

declare module '~/vocabulary/payloads' {
  interface Payloads {
    revisionState: RevisionState;
  }
}

const STATE_OK = 'ok';
const STATE_OUTDATED = 'outdated';

export type RevisionState = typeof STATE_OK | typeof STATE_OUTDATED;

const isOlderThan = (version: unknown): boolean =>
  typeof version === 'string' &&
  [AppVersion.major, AppVersion.minor, AppVersion.build].join('.').localeCompare(version, 'en', { numeric: true }) < 0;

/** Whether the app is compatible with the server's API. Assumed true until `setState` says otherwise. */
export class ServerApiRevisionClass {
  readonly STATE_OK = STATE_OK;
  readonly STATE_OUTDATED = STATE_OUTDATED;
  private state: RevisionState = STATE_OK;
  private isClientCurrent = true;

  constructor(private readonly bus: EventBus = Broadcast) {}

  /** The next user may work with another server. */
  install(): void {
    this.bus.on(CalverinEvents.onLogout, () => this.readAnswer(undefined));
  }

  /** False: the app must be updated before it can go on. */
  isCorrect = (): boolean => this.state === STATE_OK;

  /** False: there is a newer app. */
  isClientVersionCorrect = (): boolean => this.isClientCurrent;

  /**
   * Takes the answer to a presence ping, which may name the oldest app that the server works with and the newest there
   * is, as in `{ oldestApp: '2.5.0', newestApp: '2.6.16' }`. A server that names none works with every app.
   */
  readAnswer(answer: unknown): void {
    const { oldestApp, newestApp } = isPlainObject(answer) ? answer : {};
    this.setState(isOlderThan(oldestApp) ? STATE_OUTDATED : STATE_OK);
    this.setClientVersionCorrect(!isOlderThan(newestApp));
  }

  setState(state: RevisionState): void {
    if (state === this.state) return;
    this.state = state;
    this.bus.trig(ServerApiRevisionEvents.changed, state);
  }

  setClientVersionCorrect(isCurrent: boolean): void {
    if (isCurrent === this.isClientCurrent) return;
    this.isClientCurrent = isCurrent;
    this.bus.trig(ServerApiRevisionEvents.clientRevisionChanged);
  }
}

export const ServerApiRevision = new ServerApiRevisionClass();
