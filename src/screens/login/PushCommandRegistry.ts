import { makeLogger } from '~/kernel/base/makeLogger';
import type { PushNotice } from '~/kernel/bridge/PhoneBridge';

export interface PushTransport {
  setSubscription(isOn: boolean): void;
}

/** What a notice asks the app to do. The server names the action and its data. */
export interface PushAction {
  readonly name: string;
  /** `isActive`: the notice came while the user was working in the app. */
  process(data: Readonly<Record<string, unknown>>, isActive: boolean): void;
}

const logger = makeLogger('base-cmd');

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** The app's interface to the service that delivers push notices. Without a transport, subscribing does nothing. */
export class PushCommandRegistryClass {
  private readonly actions = new Map<string, PushAction>();
  private transport: PushTransport | undefined;

  register(action: PushAction): void {
    if (this.actions.has(action.name)) return logger.error('push-pull', `cmd "${action.name}"already exist`);
    this.actions.set(action.name, action);
  }

  unregister(name: string): void {
    this.actions.delete(name);
  }

  onNotify({ isActive, additionalData }: PushNotice): void {
    const action = isRecord(additionalData) ? additionalData.action : undefined;
    if (!isRecord(action)) return;
    this.actions.get(String(action.command))?.process(isRecord(action.data) ? action.data : {}, isActive);
  }

  setTransport(next: PushTransport | undefined): void {
    this.transport = next;
  }

  setSubscription(isOn: boolean): void {
    this.transport?.setSubscription(isOn);
  }
}

export const PushCommandRegistry = new PushCommandRegistryClass();
