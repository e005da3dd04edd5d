import { busEvent, eventTable } from '../eventTable';

export interface ConfigChange {
  /** Set when another configuration has come into force; not at the start. */
  useNew?: boolean;
}

/** Changes of the configuration; modules follow them through `UseConfig`. */
export const ConfigProcessingEvents = eventTable('config-processing', {
  _beforeSetNew: busEvent('bsn'),
  _configChanged: busEvent<[change: ConfigChange]>('cc'),
  _onDone: busEvent('od'),
});
