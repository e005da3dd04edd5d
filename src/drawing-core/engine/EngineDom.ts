import type { Engine } from './Engine';
import type { EngineConfig } from './EngineConfig';
import { findElement } from './findElement';
import './engine.css';

function append(parent: HTMLElement, tag: 'div' | 'canvas', className: string): HTMLElement {
  const element = document.createElement(tag);
  element.className = className;
  return parent.appendChild(element);
}

/** The first match in the nearest element around `place` that has one. */
function findNearest(value: HTMLElement | string | undefined, place: HTMLElement | null = null) {
  if (typeof value !== 'string') return value;
  for (let around = place; around; around = around.parentElement) {
    const found = around.querySelector<HTMLElement>(value);
    if (found) return found;
  }
  return findElement(value);
}

/** The engine's elements inside the host's. */
export class EngineDom {
  private base: HTMLElement | undefined;
  private helper: HTMLElement | undefined;
  private back: HTMLElement | undefined;
  private canvas: HTMLCanvasElement | undefined;

  readonly getDOMbyString = findElement;

  constructor(private readonly engine: Engine) {}

  start(): void {
    this.buildIndicators(this.engine.config);
    this.buildDom(this.engine.config);
  }

  /** Replaces the selectors in `config.indicators` with the nearest elements: another engine may have its own. */
  buildIndicators(config: EngineConfig): void {
    const base = this.getDOMbyString(config.el);
    const named = Object.entries(config.indicators).map(([name, value]) => [name, findNearest(value, base)] as const);
    config.indicators = Object.fromEntries(named);
  }

  buildDom(config: EngineConfig): void {
    this.base = config.el = this.getDOMbyString(config.el)!;
    this.base.classList.add('fenpoint', 'fenpoint-container');
    this.helper = append(this.base, 'div', 'fenpoint-container-helper');
    this.back = append(this.base, 'div', 'fenpoint-container-back can-click-area');
    this.canvas = append(this.helper, 'canvas', 'fenpoint-canvas can-click-area') as HTMLCanvasElement;
  }

  stop(): void {
    this.helper?.remove();
    this.back?.remove();
  }

  /** The host's element. After a stop, the getters return the old elements until the next start. */
  getBaseElement(): HTMLElement {
    return this.base!;
  }

  /** Holds the picture; moves and grows with the fingers during a gesture. */
  getHelperElement(): HTMLElement {
    return this.helper!;
  }

  getCanvasElement(): HTMLCanvasElement {
    return this.canvas!;
  }
}
