import { Broadcast } from '~/kernel/base/Broadcast';
import type { Engine } from '~/drawing-core/engine/Engine';
import { dom, type Elements } from '~/page-framework/dom/dom';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { Templater } from '~/page-framework/dom/Templater';
import { watchScope } from '~/page-framework/dom/watchScope';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';

/** The engine shows this element beside a tapped figure. Its content is drawn anew when the language changes. */
export class SheetTip<Scope extends object> {
  readonly element: Elements = dom.parse('<div class="sheet-tip"></div>');
  private watcher?: ScopeWatcher;
  private readonly blank: Scope;

  constructor(
    readonly scope: Scope,
    private readonly getMarkup: () => string,
  ) {
    this.blank = { ...scope };
  }

  install({ tooltip }: Engine, partType: string): void {
    this.draw();
    Broadcast.on(TranslateEvents.onLangSet, () => this.draw());
    Broadcast.on(PlanEditorEvents.onStop, () => void Object.assign(this.scope, this.blank));
    tooltip.register(partType, this.element[0]!);
  }

  private draw(): void {
    this.watcher?.destroy();
    this.element.empty().append(dom.parse(Templater.translate(this.getMarkup())));
    this.watcher = watchScope(this.element, this.scope);
  }
}
