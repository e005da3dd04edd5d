import type { PageId } from '~/vocabulary/PageId';
import { Templater } from '../dom/Templater';
import { Navigation } from './Navigation';
import { PageInstanceStorage } from './PageInstanceStorage';

/** Redraws the pages whose template an organisation has replaced. */
export function redrawOnSubstitute(templater = Templater, pages = PageInstanceStorage, navigation = Navigation): void {
  templater.onChanged((names) => {
    const changed: PageId[] = [];
    pages.map((id, { viewId }) => {
      if (names.has(viewId)) changed.push(id);
    });
    navigation.redraw(changed);
  });
}
