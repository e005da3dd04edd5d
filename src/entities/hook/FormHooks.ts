import { Broadcast } from '~/kernel/base/Broadcast';
import { ClientException } from '~/kernel/base/ClientException';
import type { EventBus } from '~/kernel/base/EventBus';
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { KeptAnswer } from '~/kernel/values/KeptAnswer';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { afterGaps } from '~/data/sync/afterGaps';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Hook } from './Hook';

function groupByForm(hooks: readonly Hook[]): Readonly<Record<string, readonly Hook[]>> {
  const byForm: Record<string, Hook[]> = {};
  for (const hook of hooks) if (hook.form) getOrCreate(byForm, hook.form, []).push(hook);
  return byForm;
}

async function readHooks() {
  if (!CurrentUser.isLoggedIn()) throw new ClientException('The hooks of forms need a user');
  return groupByForm(await DomainContextProvider.queryByType(ObjectType.HOOK).getWhereHooks({}));
}

/**
 * The hooks of every form. They are read when somebody first needs them, so that neither the start nor the dashboard
 * waits for them and for the script engine.
 */
export class FormHooksClass {
  private readonly hooks = new KeptAnswer(readHooks);

  constructor(private readonly bus: EventBus = Broadcast) {}

  /** Subscribes first, so that a screen that follows the same events gets the new hooks. */
  install(): void {
    const { onCreated, onUpdated, onRemove } = HookEvents;
    this.bus.on([onCreated, onUpdated, onRemove], () => this.hooks.expire(), undefined, true);
    afterGaps(() => this.hooks.expire(), this.bus);
    this.bus.on([CalverinEvents.onLogin, CalverinEvents.onLogout], () => this.hooks.forget(), undefined, true);
  }

  /** Fails until the hooks have been read once: without them, a form would allow everything. */
  async getHooks(formId: string | undefined): Promise<readonly Hook[]> {
    const byForm = await this.hooks.get();
    return (formId && byForm[formId]) || [];
  }
}

export const FormHooks = new FormHooksClass();
