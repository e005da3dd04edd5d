import type { Elements } from '~/page-framework/dom/dom';
import { FlowFontClass } from '~/page-framework/widgets/FlowFontClass';
import { type ToggleItem, ToggleListClass } from '~/page-framework/widgets/ToggleListClass';

export interface MspTaskCounter extends ToggleItem {
  id: string;
  /** A translation key. */
  title: string;
  color: string;
  count?: number;
}

const COUNT_FONT = { min: 0, max: 8, maxFont: 14, minFont: 10 };

/** How many tasks there are in each state; a tap shows or hides them. */
export class MspTaskCountersClass extends ToggleListClass<MspTaskCounter> {
  private sizers: FlowFontClass[] = [];

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    this.sizers = (content?.find('.toggle-item').get() ?? []).map((item) => {
      const sizer = new FlowFontClass();
      const element = content!.find(item);
      sizer.setOptions(element.find('.flow-font'), { ...COUNT_FONT, textEl: element.find('.flow-text') });
      return sizer;
    });
  }

  setCounts(counts: Readonly<Record<string, number>>): void {
    for (const item of this.getScopeItems()) item.count = counts[item.id] ?? 0;
    this.updateFontSize();
  }

  updateFontSize(): void {
    for (const sizer of this.sizers) sizer.updateFontSize();
  }

  protected override _createNewItem({ title, color, count = 0, ...item }: MspTaskCounter): MspTaskCounter {
    return { ...super._createNewItem(item as MspTaskCounter), title, color, count };
  }
}
