/*
 * Keeps a strip of sheet thumbnails in step with the open plan. `init` binds a scope to the page
 * element, and later changes to that scope's items are what the page shows. `update` rebuilds the
 * items only if the sheets or their folders differ, then marks the active one and asks for the
 * pictures in view. Scrolling, resizing and opening the strip ask for further pictures. `init` has
 * to come before `update`, because it empties the list.
 */
import { Broadcast } from '~/kernel/base/Broadcast';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { PlanSheetCacher } from '~/viewer/offline/PlanSheetCacher';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { EditorState } from './EditorState';

interface SheetItem {
  index: number;
  id: string;
  link: string;
  title: string;
  active: '' | 'active';
  cacheStatus: string;
  isSheetPreviewSet: boolean;
  bgImage: string;
}

const NAMESPACE = '.sheets-navi';
const COLLAPSED = 'toggle-sheets';

const toItem = ({ id, name }: Sheet, index: number): SheetItem => ({
  index: index + 1,
  id,
  link: id,
  title: name ?? '',
  active: '',
  cacheStatus: '',
  isSheetPreviewSet: false,
  bgImage: '',
});

/** The strip of the plan's sheets. A tap on one opens it. */
export class SheetsNavigationClass {
  private scope = { place: '', sheets: [] as SheetItem[] };
  /** The ids and folders of the listed sheets. */
  private listed = '';
  private container?: Elements;
  private binding?: ScopeWatcher;
  /**
   * A field rather than a method, so that `removeEventListener` gets the very function that was
   * added.
   */
  private readonly onResize = (): void => this.showThumbnails();

  /** Also called when the page is drawn again, with its new element. */
  init(container: Elements): void {
    // Has to run while `container` is still the former element: it collapses that one and takes
    // the resize listener off the window.
    this.close();
    this.binding?.destroy();
    Broadcast.off(NAMESPACE);
    this.container = container;
    // Reset along with the scope. Otherwise `update` would find the same sheets as before and
    // leave the new element empty.
    this.listed = '';
    this.scope = { place: '', sheets: [] };
    this.binding = watchScope(container, this.scope);
    onTap(container, 'btn-sheets-switch', () => (container.hasClass(COLLAPSED) ? this.open() : this.close()));
    onTap(container, 'single-sheet', (hit) => {
      // An attribute, because the elements of rows are reused.
      const id = hit.attr('data-link');
      if (id) RouteCommander.setKey('st', id);
    });
    container.find('.sheets-container').on('scroll', this.onResize);
    Broadcast.on(PlanEditorEvents.onSheetNameChanged, NAMESPACE, ({ id, name }) => {
      // Names are not part of `listed`, so a renamed sheet changes its title here and keeps its
      // picture.
      const item = this.scope.sheets.find((sheet) => sheet.id === id);
      if (item) item.title = name;
    });
  }

  close(): void {
    this.container?.addClass(COLLAPSED);
    window.removeEventListener('resize', this.onResize);
  }

  /** Lists the sheets of the open plan, once for each version of a plan. */
  update(): void {
    const sheets = EditorState.getCurrentSheets() ?? [];
    const listed = sheets.map(({ id, urlConverted }) => `${id} ${urlConverted}`).join();
    // A single sheet leaves nothing to choose. The strip is hidden and its list stays empty, so no
    // picture is asked for either.
    this.container?.toggleClass('tq-hide', sheets.length < 2);
    if (listed !== this.listed) {
      this.listed = listed;
      this.scope.sheets = sheets.length < 2 ? [] : sheets.map(toItem);
      this.container?.find('.sheets-container').scrollLeft(0);
    }
    this.updateActive();
    this.showThumbnails();
  }

  updateActive(): void {
    const { sheets } = this.scope;
    const active = sheets.find(({ id }) => id === EditorState.getCurrentSheetId());
    for (const item of sheets) {
      item.active = item === active ? 'active' : '';
      item.cacheStatus = PlanSheetCacher.getStatus(item.id);
    }
    // The index counts from 1: the second of five sheets gives "2 / 5".
    this.scope.place = active ? `${active.index} / ${sheets.length}` : '';
  }

  private open(): void {
    this.container?.removeClass(COLLAPSED);
    window.addEventListener('resize', this.onResize);
    this.container?.find('.single-sheet.active')[0]?.scrollIntoView({ block: 'nearest', inline: 'center' });
    // Comes after the scrolling, so that the range is measured around the active sheet.
    this.showThumbnails();
  }

  /** A plan may have hundreds of sheets, so only the pictures in view are asked for. */
  private showThumbnails(): void {
    const strip = this.container?.find('.sheets-container')[0];
    const { sheets } = this.scope;
    // The width is 0 while the strip is not laid out, and without sheets the division below has no
    // meaning.
    if (!strip?.clientWidth || !sheets.length) return;
    // Takes all items to be equally wide. With 20 sheets on 2000 pixels an item has 100; scrolled
    // by 250 in a strip of 400, `first` is 2 and `end` is 7, so items cut off at either edge are
    // included.
    const itemWidth = strip.scrollWidth / sheets.length;
    // `scrollLeft` can be negative, and `slice` would then count from the end.
    const first = Math.max(0, Math.floor(strip.scrollLeft / itemWidth));
    const end = Math.ceil((strip.scrollLeft + strip.clientWidth) / itemWidth);
    for (const item of sheets.slice(first, end)) {
      if (item.isSheetPreviewSet) continue;
      // Set before the picture arrives, because scrolling calls this again and again. A picture
      // that never comes is not asked for again until the list is rebuilt.
      item.isSheetPreviewSet = true;
      const sheet = EditorState.getCurrentSheets()?.find(({ id }) => id === item.id);
      // The callback holds on to its item, so a picture that arrives after a rebuild can't end up
      // on another sheet.
      if (sheet) PlanSheetCacher.getThumb(sheet, (image) => (item.bgImage = image));
    }
  }
}
