import { BasePaneClass, type PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { type Hideable, ShowHidePaneClass } from './ShowHidePaneClass';

type Aliases = string | readonly string[];

/** Parts of a page that are shown and hidden by name, such as the messages of an empty list. */
export class HideablePanesClass extends BasePaneClass {
  private readonly panes: ReadonlyMap<string, ShowHidePaneClass>;

  constructor(private readonly selectors: Readonly<Record<string, string>>) {
    super();
    this.panes = new Map(Object.keys(selectors).map((alias) => [alias, new ShowHidePaneClass()]));
  }

  override init(settings: Readonly<Record<string, PaneOptions<Hideable> | undefined>> = {}): void {
    for (const [alias, pane] of this.panes) pane.init(settings[alias]);
  }

  override prepareContent(content?: Elements): void {
    for (const [alias, pane] of this.panes) pane.prepareContent(content?.find(this.selectors[alias]!));
  }

  show(aliases: Aliases): void {
    for (const alias of [aliases].flat()) this.panes.get(alias)?.show();
  }

  hide(aliases: Aliases): void {
    for (const alias of [aliases].flat()) this.panes.get(alias)?.hide();
  }

  hideAll(): void {
    this.hide([...this.panes.keys()]);
  }

  showOnly(aliases: Aliases): void {
    this.hideAll();
    this.show(aliases);
  }
}
