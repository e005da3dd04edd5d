import { Broadcast } from '~/kernel/base/Broadcast';
import { ClientException } from '~/kernel/base/ClientException';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { EventBus } from '~/kernel/base/EventBus';
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';
import { HookEvents } from '~/vocabulary/events/HookEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Hook } from './Hook';

type HooksByForm = Readonly<Record<string, readonly Hook[]>>;

interface Reading {
  hooks: Promise<HooksByForm>;
  isOutdated?: true;
}

function groupByForm(hooks: readonly Hook[]): HooksByForm {
  const byForm: Record<string, Hook[]> = {};
  for (const hook of hooks) if (hook.form) getOrCreate(byForm, hook.form, []).push(hook);
  return byForm;
}

/**
 * The hooks of every form. They are read when somebody first needs them, so that neither the start nor the dashboard waits for
 * them and for the script engine. An event that changes a hook lets the next call read them again.
 */
export class FormHooksClass {
  private known?: HooksByForm;
  private reading?: Reading;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly readHooks: () => Promise<Hook[]> = () =>
      DomainContextProvider.queryByType(ObjectType.HOOK).getWhereHooks({}),
    private readonly user: Pick<typeof CurrentUser, 'isLoggedIn'> = CurrentUser,
  ) {}

  /** Subscribes first, so that a screen that follows the same events gets the new hooks. */
  install(): void {
    const { onCreated, onUpdated, onRemove } = HookEvents;
    this.bus.on([onCreated, onUpdated, onRemove], () => this.readAgain(), undefined, true);
    this.bus.on([CalverinEvents.onLogin, CalverinEvents.onLogout], () => this.forget(), undefined, true);
  }

  /** Without its hooks a form would allow everything, so this fails until a read has succeeded. Later failures keep the former hooks. */
  async getHooks(formId: string | undefined): Promise<readonly Hook[]> {
    const byForm = await this.read();
    return (formId && byForm[formId]) || [];
  }

  private async read(): Promise<HooksByForm> {
    if (!this.user.isLoggedIn()) throw new ClientException('The hooks of forms need a user');
    const reading = (this.reading ??= { hooks: this.readHooks().then(groupByForm) });
    try {
      const hooks = await reading.hooks;
      if (!reading.isOutdated) return (this.known = hooks);
    } catch (failure) {
      if (this.reading === reading) this.reading = undefined;
      if (!reading.isOutdated && !this.known) throw failure;
      CommonLogger.error('the hooks of forms could not be read again', failure);
      if (!reading.isOutdated) return this.known!;
    }
    return this.read();
  }

  private readAgain(): void {
    if (this.reading) this.reading.isOutdated = true;
    this.reading = undefined;
  }

  private forget(): void {
    this.readAgain();
    this.known = undefined;
  }
}

export const FormHooks = new FormHooksClass();
