import type { ComponentType } from 'react';

export interface Section {
  title: [russian: string, english: string];
  load: () => Promise<ComponentType>;
}

/** What has no screen in the app yet, each under `#gallery/<name>`. */
export const sections: Readonly<Record<string, Section>> = {
  entities: {
    title: ['Данные', 'Entities'],
    load: async () => (await import('./entities/EntitiesSection')).EntitiesSection,
  },
};
