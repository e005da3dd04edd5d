/*
 * Draws the tasks of readGroups as one list with a part for each state, and reports the selection
 * whenever it changes. The groups are read first, because their ids name the views of the list.
 */
import type { Elements } from '~/page-framework/dom/dom';
import { GroupedSelectableListClass } from '~/page-framework/selection/GroupedSelectableListClass';
import type { Say } from './OlderSamples';
import { readGroups } from './readGroups';
import { rowStrategy } from './rowStrategy';
import type { TaskRow } from './toRow';

/** One selection over a list for each state. */
export async function drawGroups(content: Elements, say: Say): Promise<void> {
  const groups = await readGroups();
  const list = new GroupedSelectableListClass<TaskRow, TaskRow>();
  list.init({
    listParams: { views: Object.fromEntries(groups.map(({ id }) => [id, true])) },
    itemStrategy: rowStrategy,
    max: 3,
    onSelectionChanged: () => say(`${list.getSelectionStatus()} ${list.getSelectedItems().length}`),
  });
  list.prepareContent(content);
  for (const { id, title, items } of groups) {
    // The template builds this class from the view's type, so the heading can be found only after
    // prepareContent.
    content.find(`.group-${id} h2`).text(title);
    list.setItems(id, items);
  }
}
