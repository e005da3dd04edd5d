/*
 * Offers a fixed list of line widths and writes the chosen one to the engine's global styles. An
 * item carries its index in `data-pos`, which `choose` turns back into a width. The mark is
 * derived from the global style, at the start and after a choice.
 */
import { makeDiv } from '../engine/makeDiv';
import { ListToolClass } from './ListToolClass';

const WIDTHS = [0.5, 1, 2, 4];

const classOf = (position: number) => `tool-size-item-${position}`;

function makeItem(width: number, position: number): HTMLElement {
  const item = makeDiv(`item ${classOf(position)}`);
  item.dataset.pos = String(position);
  item.ariaLabel = String(width);
  return item;
}

/** The line width of what is drawn next. */
export class SizeToolClass extends ListToolClass {
  override onToolAdded(): void {
    this.addList('sizes', WIDTHS.map(makeItem));
  }

  override onStart(): void {
    this.markWidth();
  }

  protected choose({ pos }: DOMStringMap): void {
    const { globals } = this.engine.styles;
    // An index outside the list finds no width, and the current one stays.
    globals.lineWidth = WIDTHS[Number(pos)] ?? globals.lineWidth;
    this.markWidth();
  }

  private markWidth(): void {
    const { lineWidth } = this.engine.styles.globals;
    // Visits all widths so that the old mark goes too: 4 leaves just `tool-size-item-3`, and 3
    // leaves none.
    for (const [position, width] of WIDTHS.entries())
      this.getEl().classList.toggle(classOf(position), width === lineWidth);
  }
}
