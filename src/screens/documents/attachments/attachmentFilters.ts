import { translate } from '~/i18n/translate';
import { UserUtils } from '~/entities/user/UserUtils';
import type { FilterDefinition } from '~/page-framework/filters/FilterDefinition';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import { FormatSelectionPaneClass } from '~/page-framework/selection/FormatSelectionPaneClass';
import { BeginDateFilterValueClass, EndDateFilterValueClass } from '~/screens/tasks/filters/values/dateFilterValues';
import type { StoredValue } from '~/screens/tasks/filters/values/FilterValueClass';
import { ListFilterValueClass, splitIds } from '~/screens/tasks/filters/values/ListFilterValueClass';
import { AuthorFilterValueClass } from '~/screens/tasks/filters/values/userFilterValues';

const { GROUP, FILTER } = FilterTreeConst.TYPE;

/** Offers only people who have added some of the listed files. */
class UploaderFilterValueClass extends AuthorFilterValueClass {
  constructor(private readonly getUserList: () => readonly string[]) {
    super();
  }

  protected override async read(): Promise<() => Promise<void>> {
    const users = await UserUtils.getUsersByIds(this.getUserList(), { includeArchived: true });
    const sorted = users.toSorted((one, other) => (one.name ?? '').localeCompare(other.name ?? ''));
    return () => this.pane.setList(sorted, [], undefined, false);
  }
}

class FormatFilterValueClass extends ListFilterValueClass<FormatSelectionPaneClass> {
  override toInternalValue = (stored: unknown): StoredValue => String((stored ?? '') as string | readonly string[]);
  override toExternalValue = (value: StoredValue): string[] => splitIds(value);

  constructor() {
    super(new FormatSelectionPaneClass());
  }

  toViewValue(value: StoredValue): string {
    const titles = splitIds(value).map((format) => translate.getTranslate(`attachments.filter.format-${format}`));
    return titles.join(' / ');
  }

  protected override read = () => () => {};
}

const group = (key: string, children: readonly string[]): FilterDefinition => ({
  key,
  type: GROUP,
  icon: key && 'x-icon-access-time',
  title: key && `attachments.filter.${key}`,
  prompt: 'attachments.filter.selectFilterTitle',
  children,
});

const filter = (
  key: string,
  valueProcessor: FilterDefinition['valueProcessor'],
  prompt: string,
  icon?: string,
): FilterDefinition => ({
  key,
  type: FILTER,
  icon,
  title: `attachments.filter.${key}`,
  prompt: `attachments.filter.${prompt}`,
  valueProcessor,
});

/** `getUserList` gives the ids of the authors to choose from. */
export const makeAttachmentFilters = (getUserList: () => readonly string[]): FilterDefinition[] => [
  group('', ['groupTime', 'owner', 'format']),
  group('groupTime', ['uploadDateBegin', 'uploadDateEnd']),
  filter('uploadDateBegin', new BeginDateFilterValueClass(), 'selectFilterDate'),
  filter('uploadDateEnd', new EndDateFilterValueClass(), 'selectFilterDate'),
  filter('owner', new UploaderFilterValueClass(getUserList), 'selectFilterUser', 'x-icon-person'),
  filter('format', new FormatFilterValueClass(), 'selectFilterFormat', 'x-icon-file'),
];
