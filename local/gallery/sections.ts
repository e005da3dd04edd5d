/*
 * Maps the name of each gallery section to its title in two languages and to a function that loads
 * its component. The imports are dynamic, so listing a section here does not load its code; that
 * waits until `load` is called. The key doubles as the last part of the address, so renaming one
 * breaks links to it.
 */
import type { ComponentType } from 'react';

export interface Section {
  /**
   * Russian first, then English, the order in which `t` takes its texts elsewhere in the gallery.
   */
  title: [russian: string, english: string];
  /**
   * Resolves to the component itself, not to its module.
   */
  load: () => Promise<ComponentType>;
}

/** What has no screen in the app yet, each under `#gallery/<name>`. */
export const sections: Readonly<Record<string, Section>> = {
  components: {
    title: ['Компоненты', 'Components'],
    // The sections are named exports, so each entry picks its own from the module. Here `await`
    // does it and elsewhere `then`, with the same result.
    load: async () => (await import('./components/ComponentsSection')).ComponentsSection,
  },
  selections: {
    title: ['Списки и выбор', 'Lists and selections'],
    load: () => import('./components/SelectionsSection').then((file) => file.SelectionsSection),
  },
  blocks: {
    title: ['Блоки старых страниц', 'Blocks of the older pages'],
    load: () => import('./blocks/BlocksSection').then((file) => file.BlocksSection),
  },
  'older-lists': {
    title: ['Списки старых страниц', 'Lists of the older pages'],
    load: () => import('./older-lists/OlderListsSection').then((file) => file.OlderListsSection),
  },
  'older-widgets': {
    title: ['Фильтры и выбор на старых страницах', 'Filters and pickers of the older pages'],
    load: () => import('./older-widgets/OlderWidgetsSection').then((file) => file.OlderWidgetsSection),
  },
  camera: {
    title: ['Камера', 'Camera'],
    load: async () => (await import('./CameraSection')).CameraSection,
  },
  attachments: {
    title: ['Файлы замечания', 'Files of an issue'],
    load: () => import('./attachments/AttachmentsSection').then((file) => file.AttachmentsSection),
  },
  'inspection-calendar': {
    title: ['Календарь проверок', 'Calendar of inspections'],
    load: () => import('./inspections/CalendarSection').then((file) => file.CalendarSection),
  },
  cafm: {
    title: ['Чертёж здания', 'Drawing of a building'],
    load: async () => (await import('./cafm/CafmSection')).CafmSection,
  },
};
