import { describeContext } from '~/data/core/ContextDescription';
import { FormEvents } from '~/vocabulary/events/entities/FormEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasPlatformServer } from '../hasPlatformServer';
import { Form } from './Form';
import { FormQuery } from './FormQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    form: { controller: object; query: FormQuery };
  }
}

const events = { CREATE: FormEvents.onCreated, UPDATE: FormEvents.onUpdated, DELETE: FormEvents.onRemove };

export const FormContextClass = describeContext({
  name: ObjectType.FORM,
  entity: Form,
  endpoint: '/forms',
  events,
  localEvents: events,
  writes: 'queue',
  hasPermission: hasPlatformServer,
  query: FormQuery,
});
