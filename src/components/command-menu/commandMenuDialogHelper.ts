import { escapeRegExp } from '~/kernel/text/escapeRegExp';
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { COMMAND_MENU_ITEM_GROUP_TITLE } from './COMMAND_MENU_ITEM_GROUP_TITLE';
import type { CommandMenuOption, GroupedOptions } from './CommandMenuOption';

type RenderOption = GroupedOptions[string][number];
type GroupTitles = Readonly<Partial<Record<string, string>>>;

const mark = (title: string, search: string) =>
  search ? title.replace(new RegExp(escapeRegExp(search), 'gi'), '<mark>$&</mark>') : title;

export const commandMenuDialogHelper = {
  /**
   * Returns the options whose titles contain `search`, with the matches in `<mark>`. Returns null if `options` is
   * empty. `groupTitles` are the translation keys of the groups' titles.
   */
  getMenuOptionsToRender(
    options: readonly CommandMenuOption[],
    search = '',
    groupTitles: GroupTitles = COMMAND_MENU_ITEM_GROUP_TITLE,
  ): GroupedOptions | null {
    if (!options.length) return null;
    const found = commandMenuDialogHelper
      .menuOptionsToRenderOptions(options, groupTitles)
      .filter(({ title }) => title.toLowerCase().includes(search.toLowerCase()))
      .map((option) => ({ ...option, title: mark(option.title, search) }));
    return commandMenuDialogHelper.groupByGroup(found);
  },

  menuOptionsToRenderOptions: (options: readonly CommandMenuOption[], groupTitles?: GroupTitles): RenderOption[] =>
    options.map((option) => commandMenuDialogHelper.menuOptionToRenderOption(option, groupTitles)),

  menuOptionToRenderOption: (
    option: CommandMenuOption,
    groupTitles: GroupTitles = COMMAND_MENU_ITEM_GROUP_TITLE,
  ): RenderOption => ({ ...option, groupTitle: groupTitles[option.group ?? ''] ?? '' }),

  groupByGroup(options: readonly RenderOption[]): GroupedOptions {
    const groups: GroupedOptions = {};
    for (const option of options) getOrCreate<RenderOption[]>(groups, option.groupTitle, []).push(option);
    return groups;
  },
};
