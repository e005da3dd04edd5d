/*
 * Registers the templates of the older lists and shows the lists through OlderSamples, one at a
 * time. A key of LISTS does two jobs: it names the button's entry and picks the template, so
 * "groups" is drawn into "sample-lists/groups".
 */
import { Templater } from '~/page-framework/dom/Templater';
import { drawComments } from './drawComments';
import { drawFound } from './drawFound';
import { drawGroups } from './drawGroups';
import { drawPages } from './drawPages';
import { drawSelection } from './drawSelection';
import { OlderSamples, type Sample } from './OlderSamples';
import { templates } from './templates';

const LISTS: Readonly<Record<string, Sample>> = {
  selection: { title: ['Выбор', 'Selection'], draw: drawSelection },
  groups: { title: ['Группы', 'Groups'], draw: drawGroups },
  pages: { title: ['По страницам', 'Page by page'], draw: drawPages },
  comments: { title: ['Комментарии', 'Comments'], draw: drawComments },
  found: { title: ['Поиск', 'Found'], draw: drawFound },
};

// Runs on import, so the templates are set before the section first renders.
Templater.set(templates);

/** The lists of the older pages, with the tasks of the server. */
export const OlderListsSection = () => <OlderSamples folder="sample-lists" samples={LISTS} />;
