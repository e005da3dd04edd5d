import { Templater } from '~/page-framework/dom/Templater';
import { drawFew } from './drawFew';
import { drawFound } from './drawFound';
import { drawGroups } from './drawGroups';
import { drawPages } from './drawPages';
import { drawSelection } from './drawSelection';
import { drawTables } from './drawTables';
import { OlderSamples, type Sample } from './OlderSamples';
import { templates } from './templates';

const LISTS: Readonly<Record<string, Sample>> = {
  selection: { title: ['Выбор', 'Selection'], draw: drawSelection },
  groups: { title: ['Группы', 'Groups'], draw: drawGroups },
  pages: { title: ['По страницам', 'Page by page'], draw: drawPages },
  tables: { title: ['Таблицы', 'Tables'], draw: drawTables },
  few: { title: ['Первые пять', 'First five'], draw: drawFew },
  found: { title: ['Поиск', 'Found'], draw: drawFound },
};

Templater.set(templates);

/** The lists of the older pages, with the tasks of the server. */
export const OlderListsSection = () => <OlderSamples folder="sample-lists" samples={LISTS} />;
