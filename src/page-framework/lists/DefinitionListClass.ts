/*
 * Draws one widget per item from a template and keeps the elements in the order of the data.
 * `setData` hands the items to an incremental list, which calls back to create, refill or drop
 * widgets; `orderElements` then puts their elements in place. The `elements` map links each widget
 * to its element and is what moving and removing rely on. Items set before `prepareContent` get no
 * widget until a container is there.
 */
import type { Elements } from '../dom/dom';
import { drawTemplate } from '../dom/drawTemplate';
import { onTap } from '../dom/onTap';
import { IncrementalListClass } from './IncrementalListClass';
import type { ListItem } from './ItemStrategy';

export interface InnerWidget<Data> {
  prepareContent(element: Elements): void;
  setData(item: Data): void;
  destroy(): void;
}

export interface DefinitionListOptions<Data> {
  /** The path of a template: each item gets one. */
  template?: string;
  innerClass?: new () => InnerWidget<Data>;
  max?: number;
}

const PAGE_SIZE = 50;

/** A list of widgets, one for each item. An item keeps its widget, because the user may be typing in it. */
export class DefinitionListClass<Data extends ListItem = ListItem> {
  private readonly list: IncrementalListClass<Data, InnerWidget<Data> & ListItem>;
  private readonly elements = new Map<InnerWidget<Data>, Elements>();
  private container?: Elements;
  private moreButton?: Elements;

  constructor(private readonly options: DefinitionListOptions<Data> = {}) {
    this.list = new IncrementalListClass<Data, InnerWidget<Data> & ListItem>({
      max: options.max ?? PAGE_SIZE,
      scopeList: [],
      keepsRows: true,
      itemStrategy: {
        createItem: (item) => this.createWidget(item),
        updateItem: (widget, item) => widget.setData(item),
        deleteItem: (widget) => this.dropWidget(widget),
      },
      onAllShown: (isAllShown) => void this.moreButton?.toggleClass('tq-hide', isAllShown),
    });
  }

  /** Recreates all widgets inside `element`. */
  prepareContent(element: Elements): void {
    // Read before the clear, so that the same items can be set again once the container is known.
    const data = this.list.getData();
    this.list.clear();
    this.container = element.find('.def-list').first();
    this.moreButton = element.find('.do-show-more');
    onTap(this.moreButton, 'do-show-more', () => this.list.showMore());
    this.list.setData(data);
  }

  setData(items: Data[]): void {
    this.list.setData(items);
    this.orderElements();
  }

  updateData(items: readonly Partial<Data>[]): void {
    this.list.updateData(items);
  }

  private createWidget(item: Data): InnerWidget<Data> | undefined {
    const { innerClass: Widget, template = '' } = this.options;
    if (!Widget || !this.container?.length) return undefined;
    const element = drawTemplate(template).appendTo(this.container);
    const widget: InnerWidget<Data> & ListItem = new Widget();
    // The widget itself serves as the list's row, so it has to carry the item's id.
    widget.id = item.id;
    widget.prepareContent(element);
    widget.setData(item);
    this.elements.set(widget, element);
    return widget;
  }

  /** Moves only what stands in the wrong place: a field that is moved loses the focus. */
  private orderElements(): void {
    const container = this.container?.[0];
    for (const [index, widget] of this.list.getViewList().entries()) {
      const element = this.elements.get(widget)?.[0];
      // `children` is live, so each step sees the earlier moves. With A B C on the page and C A B
      // wanted, C goes before A, and A and B then already stand right. Past the last child `there`
      // is null, which appends.
      const there = container?.children[index] ?? null;
      if (element && element !== there) container?.insertBefore(element, there);
    }
  }

  private dropWidget(widget: InnerWidget<Data>): void {
    widget.destroy();
    this.elements.get(widget)?.remove();
    this.elements.delete(widget);
  }
}
