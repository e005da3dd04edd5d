import { describeContext } from '~/data/core/ContextDescription';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasPlatformServer } from '../hasPlatformServer';
import { FormInstanceController } from './FormInstanceController';
import { FormInstanceQuery } from './FormInstanceQuery';
import { FormInstanceRepository } from './FormInstanceRepository';
import { StoredFormInstance } from './StoredFormInstance';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    formInstance: { controller: FormInstanceController; query: FormInstanceQuery };
  }
}

const { onCreated, onUpdated, onRemove } = FormInstanceEvents;
const events = { CREATE: onCreated, UPDATE: onUpdated, DELETE: onRemove };

export const FormInstanceContextClass = describeContext({
  name: ObjectType.FORM_INSTANCE,
  entity: StoredFormInstance,
  endpoint: '/form-instances',
  events,
  localEvents: events,
  writes: 'queue',
  cache: { update: [onCreated, onUpdated], remove: [onRemove] },
  hasPermission: hasPlatformServer,
  repository: FormInstanceRepository,
  query: FormInstanceQuery,
  controller: FormInstanceController,
});
