import { eventTables } from '~/vocabulary/eventTable';
import { EventBus } from './EventBus';

/** The app-wide event bus. */
export const Broadcast = new EventBus('core', eventTables);
