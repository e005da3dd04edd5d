import type { EscapedHtml } from '~/kernel/text/escapeHtml';
import { setMarkup } from '~/kernel/text/setMarkup';
import type { Engine } from '~/drawing-core/engine/Engine';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { makeDiv } from '~/drawing-core/engine/makeDiv';
import { findAround } from '~/drawing-core/tools/findAround';
import { onPressKey } from '~/drawing-core/tools/onPressKey';
import { pluralForm } from '~/i18n/pluralForm';
import './selectBar.css';

const BAR = 'fenpoint-select-bar';

const ACTIONS = {
  select({ selection, drawing }: Engine) {
    selection.selectAll();
    drawing.drawSelection();
  },
  deselect: ({ api }: Engine) => api.clearSelection(),
  remove: ({ elements }: Engine) => void elements.removeSelected(),
};

type Action = keyof typeof ACTIONS;

export interface SelectBarTexts extends Partial<Record<Action, EscapedHtml>> {
  /** "%s" is replaced by the count, and the matching form of `infoElements` is appended. */
  info?: string;
  infoElements?: { num?: string; gen?: string; plu?: string };
}

const { system, tools, toolsSelect, selection, mouse } = EngineEvents;

/** Shows how many figures are selected, and the actions on them, while the select tool is current. */
export class SelectBar {
  private readonly info = makeDiv(`${BAR}-info`);
  private readonly buttons = (Object.keys(ACTIONS) as Action[]).map((action) => this.makeButton(action));
  private readonly element = makeDiv(BAR, makeDiv(`${BAR}-sub`, this.info, makeDiv(`${BAR}-btns`, ...this.buttons)));
  private template = 'Selected %s';
  private words = { num: 'item', gen: 'item', plu: 'items' };
  private isShown = true;

  constructor(private readonly engine: Engine) {
    const { bus } = engine;
    let pressed: HTMLElement | undefined;
    this.info.role = 'status';
    bus.on(system.start, () => this.place());
    bus.on(system.stop, () => this.place());
    bus.on(toolsSelect.stateChanged, (isOn) => (isOn ? this.show() : this.hide()));
    bus.on(tools.select, (name) => this.open(name === 'select'));
    bus.on(tools.deselect, () => this.open(false));
    bus.on(selection.changed, () => this.refresh());
    bus.on(mouse.down, (event) => void (pressed = this.findButton(event)));
    // The press must begin on the button: a selection drag that ends over "remove" must not remove anything.
    bus.on(mouse.up, (event) => {
      if (pressed && pressed === this.findButton(event)) this.act(pressed);
    });
  }

  show(): void {
    this.isShown = true;
    this.place();
  }

  hide(): void {
    this.isShown = false;
    this.place();
  }

  setTexts({ info = this.template, infoElements, ...captions }: SelectBarTexts): void {
    this.template = info;
    this.words = { ...this.words, ...infoElements };
    for (const button of this.buttons) {
      const caption = captions[this.getAction(button)];
      if (caption !== undefined) setMarkup(button, caption);
    }
    this.refresh();
  }

  private place(): void {
    if (this.isShown && !this.engine.isStopped()) this.engine.dom.getBaseElement().append(this.element);
    else this.element.remove();
  }

  private makeButton(action: Action): HTMLElement {
    const button = Object.assign(makeDiv(`${BAR}-${action}-btn fenpoint-btn`), { role: 'button', tabIndex: 0 });
    button.setAttribute('action', action);
    onPressKey(button, () => this.act(button));
    return button;
  }

  private findButton(event: Event): HTMLElement | undefined {
    return findAround(event, `.${BAR} [action]`);
  }

  private getAction(button: HTMLElement): Action {
    return button.getAttribute('action') as Action;
  }

  private act(button: HTMLElement): void {
    ACTIONS[this.getAction(button)](this.engine);
  }

  private open(isOpen: boolean): void {
    this.element.classList.toggle(`${BAR}-show`, isOpen);
    this.refresh();
  }

  private refresh(): void {
    const count = this.engine.selection.getSelected().filter((part) => part.canEdit() && part.canDraw()).length;
    const { num: nom, gen, plu } = this.words;
    this.info.textContent = this.template.replace('%s', String(count)) + pluralForm(count, { nom, gen, plu });
    this.element.classList.toggle(`${BAR}-empty`, !count);
  }
}
