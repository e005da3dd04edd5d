import { translate } from '~/i18n/translate';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Elements } from '../dom/dom';
import type { TreeItem } from './TreeItem';

const NAMED_TYPES: readonly unknown[] = [ObjectType.FOLDER, ObjectType.TASK, ObjectType.PLAN];

/** The banner for a deleted item. Remembers the last item's name and type, which cannot be read once it is deleted. */
export class RemovedBanner {
  private kind = 'default';
  private name = '';
  private id?: string | null;

  update(content: Elements | undefined, item: TreeItem | null | undefined, id?: string | null): void {
    content?.toggleClass('show-item-removed', !item);
    if (item) this.remember(item);
    else if (id !== this.id) this.name = '';
    this.id = id;
    if (item) return;
    const text = translate.getTranslate(`removed.${this.kind}`, this.name && `"${this.name}" `);
    content?.find('.item-removed').text(text);
  }

  forget(): void {
    this.name = '';
  }

  private remember({ type, parentType, name = '' }: TreeItem): void {
    this.name = name;
    if (type === ObjectType.PROJECT) this.kind = parentType === ObjectType.PROJECT ? 'work' : 'project';
    else if (NAMED_TYPES.includes(type)) this.kind = type!;
  }
}
