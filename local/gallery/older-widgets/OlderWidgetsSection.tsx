/*
 * Registers the templates of the older widgets and shows the widgets through the same frame as the
 * older lists. A key of WIDGETS also names its template, so "pickers" is drawn into
 * "sample-widgets/pickers".
 */
import { Templater } from '~/page-framework/dom/Templater';
import { OlderSamples, type Sample } from '../older-lists/OlderSamples';
import { drawControls } from './drawControls';
import { drawFilters } from './drawFilters';
import { drawPickers } from './drawPickers';
import { drawTaskFields } from './drawTaskFields';
import { templates } from './templates';

const WIDGETS: Readonly<Record<string, Sample>> = {
  filters: { title: ['Фильтры', 'Filters'], draw: drawFilters },
  controls: { title: ['Кнопки и поля', 'Controls'], draw: drawControls },
  task: { title: ['Поля замечания', 'Fields of an issue'], draw: drawTaskFields },
  pickers: { title: ['Даты', 'Dates'], draw: drawPickers },
};

// Has to run before the section draws, hence on import.
Templater.set(templates);

/** What the older pages ask for a value with. */
export const OlderWidgetsSection = () => <OlderSamples folder="sample-widgets" samples={WIDGETS} />;
