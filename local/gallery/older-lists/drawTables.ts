/*
 * Draws the task groups as a list of tables, each with a title and sortable rows. The outer list
 * is given the class GroupTable rather than instances, and hands its items over through setData.
 */
import type { Elements } from '~/page-framework/dom/dom';
import { DefinitionListClass } from '~/page-framework/lists/DefinitionListClass';
import { SortableTableClass } from '~/page-framework/lists/SortableTableClass';
import { readGroups, type TaskGroup } from './readGroups';
import { rowStrategy } from './rowStrategy';
import type { TaskRow } from './toRow';
import { translateSample } from './translateSample';

class GroupTable extends SortableTableClass<TaskRow> {
  /**
   * The table sets itself up here, since drawTables passes on only the class and has no instance
   * to call init on.
   */
  constructor() {
    super();
    this.init({ itemStrategy: rowStrategy, max: 4 });
  }

  /**
   * Needs prepared content: the texts and the heading are looked up in it.
   */
  setData({ title, items }: TaskGroup): void {
    translateSample(this.content!);
    this.content!.find('h2').text(title);
    this.setItems(items);
  }
}

/** A table for each state, sorted by a tap on its headings. */
export async function drawTables(content: Elements): Promise<void> {
  const tables = new DefinitionListClass<TaskGroup>({ template: 'sample-lists/table', innerClass: GroupTable, max: 2 });
  tables.prepareContent(content);
  tables.setData(await readGroups());
}
