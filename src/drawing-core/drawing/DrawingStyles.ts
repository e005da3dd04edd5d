import type { Engine } from '../engine/Engine';

interface Styles {
  fillStyle: string;
  strokeStyle: string;
  lineWidth: number;
}

/** The look of what tools draw. */
export class DrawingStyles {
  readonly globals: Styles = { fillStyle: 'rgb(255,0,0)', strokeStyle: 'rgb(255,0,0)', lineWidth: 2 };

  constructor(private readonly engine: Engine) {}

  /** Styles set by one start's options stay for later starts. */
  start(): void {
    const { fillStyle, strokeStyle, lineWidth } = this.engine.config.globalStyles;
    this.globals.fillStyle = fillStyle || this.globals.fillStyle;
    this.globals.strokeStyle = strokeStyle || this.globals.strokeStyle;
    this.globals.lineWidth = lineWidth || this.globals.lineWidth;
  }

  /** Resets a context to thin black lines without a fill, then applies the named global styles. */
  want(target: object, ...names: (keyof Styles)[]): void {
    const wanted = names.filter((name) => this.globals[name]);
    if (wanted.length < names.length) this.engine.log('styles').error('trying to set not defined style');
    const styles = { fillStyle: 'rgba(0,0,0,0)', strokeStyle: 'rgb(0,0,0)', lineWidth: 1 };
    Object.assign(target, styles, Object.fromEntries(wanted.map((name) => [name, this.globals[name]])));
  }
}
