/** What the phone's panel has set for this and the next starts. */
export interface PanelSettings {
  isIOS?: boolean;
  /** Package ids of the installed apps. */
  packages?: readonly string[];
}

const KEY = 'local-phone-panel';

export const readPanelSettings = (): PanelSettings => JSON.parse(sessionStorage.getItem(KEY) ?? '{}');

export const savePanelSettings = (settings: PanelSettings): void =>
  sessionStorage.setItem(KEY, JSON.stringify({ ...readPanelSettings(), ...settings }));
