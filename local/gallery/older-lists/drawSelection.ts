/*
 * Draws a list of up to 500 tasks with checkboxes, a control panel, a search and a menu for each
 * row. The full set stays in rows, while the list gets only those that match the search. The list
 * and the search are prepared before the tasks are read, and show runs once more when they have
 * come.
 */
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import type { Elements } from '~/page-framework/dom/dom';
import { ListWithPanelClass } from '~/page-framework/lists/panel/ListWithPanelClass';
import { SearcherClass } from '~/page-framework/lists/search/SearcherClass';
import { ContextMenuClass } from '~/page-framework/widgets/ContextMenuClass';
import { t } from '../t';
import { readTasks } from './readTasks';
import { type TaskRow, toRow } from './toRow';

const COUNT = 500;

/** A list whose rows can be ticked, with its panel, a search and a menu for each row. */
export async function drawSelection(content: Elements, say: (what: string) => void): Promise<void> {
  let rows: TaskRow[] = [];
  const menu = new ContextMenuClass();
  const list = new ListWithPanelClass<TaskRow, TaskRow>();
  // Uses search, which is declared further down; this works because show is first called after
  // that.
  const show = () => {
    const found = rows.filter((row) =>
      ObjectSearch.searchInObjectFieldsData(row, ['title', 'note'], search.getSearchValue()),
    );
    list.setItems(found);
    // The message for an empty result is hidden as soon as one row is found.
    content.find('.n-empty-list').toggleClass('tq-hide', found.length > 0);
  };
  const search = new SearcherClass({ searchParams: { onDone: show, onClear: show } });

  list.init({
    isPanelEnabled: true,
    itemStrategy: {
      // The list gets a copy, so fields it sets on its own row, such as a tick, do not reach the
      // one in rows.
      createItem: (item) => ({ ...item }),
      // The note holds the code, the name of the state and the due date, so a change of any of
      // these counts as a difference.
      isItemsEqual: (row, item) => row.title === item.title && row.note === item.note,
      updateItem: (row, item) => Object.assign(row, item),
    },
    onItemClick: (row, element) => {
      // The same handler serves the row and its menu button; the class of the element tells them
      // apart.
      if (!element.hasClass('sample-menu')) return say(t('Открыто: ', 'Opened: ') + row?.title);
      const actions = [
        { dataAction: 'edit', icon: 'x-icon-edit', title: t('Переименовать', 'Rename') },
        { dataAction: 'archive', icon: 'x-icon-archive_icon', title: t('В архив', 'Archive') },
      ];
      menu.openContextMenu(actions, element.offset()!, (action) => say(`${action}: ${row?.title}`));
    },
    onRequestErase: (selected) => say(t('Удалить: ', 'Delete: ') + selected.length),
    onRequestRestore: (selected) => say(t('Восстановить: ', 'Restore: ') + selected.length),
  });
  list.showCheckboxes();
  list.showControlPanel();
  list.prepareContent(content);
  search.prepareContent(content);
  rows = (await readTasks(COUNT)).map(toRow);
  show();
}
