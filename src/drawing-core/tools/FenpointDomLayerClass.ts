import type { Engine } from '../engine/Engine';

/** A container for the buttons of tools. */
export type ToolPlace = Pick<FenpointDomLayerClass, 'element' | 'subContainer' | 'onStart' | 'onStop'>;

/** Elements over the picture, which are on the page while the engine runs. */
export class FenpointDomLayerClass {
  private readonly divs = {
    base: document.createElement('div'),
    element: document.createElement('div'),
    subContainer: document.createElement('div'),
  };

  private readonly fragment = document.createDocumentFragment();

  constructor(protected readonly engine: Engine) {
    this.init();
    this.base().append(this.element(), this.subContainer());
  }

  /** Subclasses set classes here, and add children that come first. */
  init(): void {}

  base(): HTMLElement {
    return this.divs.base;
  }

  element(): HTMLElement {
    return this.divs.element;
  }

  subContainer(): HTMLElement {
    return this.divs.subContainer;
  }

  buffer(): DocumentFragment {
    return this.fragment;
  }

  onStart(): void {
    this.engine.dom.getBaseElement().append(this.base());
  }

  onStop(): void {
    this.fragment.append(this.base());
  }
}
