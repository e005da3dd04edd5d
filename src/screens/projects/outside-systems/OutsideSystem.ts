import type { OutsideFolder } from './OutsideFolder';

/** A document system whose documents can become plans. */
export interface OutsideSystem {
  /** Also the section of its texts. */
  id: 'lotsia' | 'pilotice' | 'vault';
  /** The configuration may change while the app runs. */
  isOn: () => boolean;
  top: () => OutsideFolder;
}
