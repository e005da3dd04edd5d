/*
 * Shows users in a searchable list box and says the title of the one that is clicked.
 */
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import type { Elements } from '~/page-framework/dom/dom';
import { SearchListBoxPageClass } from '~/page-framework/lists/search/SearchListBoxPageClass';
import type { Say } from './OlderSamples';
import { readAll } from './readAll';

/** The users, as a popup finds them. */
export function drawFound(content: Elements, say: Say): void {
  const list = new SearchListBoxPageClass();
  list.init({
    // Each call reads the users again through readAll and filters them here by name, so a search
    // covers no more than the 200 it returns.
    serviceMethod: async (text = '') =>
      (await readAll('user')).filter((user) => ObjectSearch.searchInObjectFieldsData(user, ['name'], text)),
    onItemClick: (_, { viewTitle = '' }) => say(viewTitle),
    sortField: 'viewTitle',
    sortAsRevert: true,
    loadTitle: 'loading.title',
  });
  list.prepareDomContent(content);
  list.onShow();
}
