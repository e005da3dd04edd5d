import type { Words } from '../Words';

/** What a logout says; the settings page brings the rest. */
export const appSettings: Words = {
  'app-settings': {
    'cache-purge-error': ['Ошибка при очистке кэша', 'Error clearing cache'],
  },
};
