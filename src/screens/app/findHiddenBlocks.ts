/*
 * Turns the configuration and the kind of device into a list of class names to hide, without
 * touching the page itself.
 */
import type { Configuration } from '~/kernel/config/Configuration';

type Switches = Pick<Configuration, 'features' | 'languages' | 'hiddenBlocks'>;

/** Returns the classes of the settings blocks that are hidden for this organisation or platform. */
export function findHiddenBlocks({ features, languages, hiddenBlocks }: Switches, isPhone: boolean): string[] {
  // Without a `settings` list this gives undefined, which counts as not hidden.
  const isListed = (name: string) => hiddenBlocks.settings?.includes(name);
  // The order of the keys is the order of the result. A missing feature counts as off, and a
  // language has to be exactly `true` to stay. With `geolocation` and `restore` both off, their
  // container goes as well, so three names are returned.
  const isHidden = {
    'notifyType-container': isListed('notifyType'),
    'taskNotify-container': isListed('taskNotify'),
    'photoQuality-container': isListed('photoQuality') || !isPhone,
    'app-version': isListed('appVersion'),
    geolocation: !features.geolocation,
    'restore-mode': !features.restore,
    'additional-settings-container': !features.geolocation && !features.restore,
    'en-lang': languages.en !== true,
    'ru-lang': languages.ru !== true,
    'he-lang': languages.he !== true,
    'ui-lang-container': ![languages.en, languages.ru, languages.he].includes(true),
    'import-users-block': !features.importUsers,
  };
  return Object.entries(isHidden).flatMap(([name, hidden]) => (hidden ? [name] : []));
}
