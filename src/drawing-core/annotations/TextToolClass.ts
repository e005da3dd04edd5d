import { FenpointPromptEventSender } from '../editor/FenpointPromptEventSender';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { HostEvents } from '../engine/HostEvents';
import { drawText } from '../parts/drawText';
import type { Point, TextFont } from '../parts/FigureData';
import type { DrawnFigure } from '../tools/DrawnFigure';
import { AnnoBaseClass } from './AnnoBaseClass';
import { TextInput } from './TextInput';

const MOST_CHARACTERS = 1000;
const FONT_PX = 14;

/** The record that the host fills in when it is prompted for a text. */
export interface PendingText {
  text: string | null;
  position: Point;
  font: TextFont & { color: string };
}

/** Places a text. With a mouse it is typed in place; after a touch the host is asked for it. */
export class TextToolClass extends AnnoBaseClass {
  static addTo(engine: Engine): void {
    AnnoBaseClass.pushTool(engine, this, { name: 'anno-text', title: 'text', extTools: ['color-pick'] });
    engine.published.register(EngineEvents.text.onPrompt, HostEvents.textPrompt);
  }

  private readonly field = new TextInput(MOST_CHARACTERS);
  private pending: PendingText | undefined;

  setPlaceholder(text: string): void {
    this.field.input.placeholder = this.field.input.ariaLabel = text;
  }

  override onMouseStart(): void {
    this.keepText();
    super.onMouseStart();
    const color = this.engine.styles.globals.strokeStyle;
    this.pending = { text: '', position: this.getPointer(), font: { color, name: 'Arial', size: FONT_PX } };
    this.onMouseMove();
  }

  override onMouseMove(): void {
    const { pending, engine } = this;
    if (!pending) return;
    pending.position = this.getPointer();
    this.points = [pending.position];
    const { ctx } = engine.area.clear();
    ctx.fillStyle = pending.font.color;
    drawText(ctx, engine.texts, { ...pending, text: 'Text' });
  }

  override onMouseEnd(): void {
    this.engine.editor.hideZoom();
    this.createTextAnno();
  }

  override onToolDeselect(): void {
    this.keepText();
    this.pending = undefined;
    super.onToolDeselect();
  }

  createTextAnno(): void {
    const { pending, engine } = this;
    if (!pending) return;
    // The host may answer late, when another text or tool is already in use.
    const finish = () => this.pending === pending && super.onMouseEnd();
    if (engine.mouse.isTouch) {
      FenpointPromptEventSender(engine, HostEvents.textPromptCaught, EngineEvents.text.onPrompt, pending, finish);
      return;
    }
    engine.area.clear();
    this.field.ask(engine.dom.getBaseElement(), this.points[0]!, pending.font.color, (text) => {
      pending.text = text;
      finish();
    });
  }

  override processFigureData(figure: DrawnFigure): DrawnFigure | undefined {
    const { pending } = this;
    this.pending = undefined;
    if (!pending?.text) return undefined;
    return Object.assign(figure, {
      text: String(pending.text).slice(0, MOST_CHARACTERS),
      position: { ...figure.points[0]! },
      font: { ...pending.font, size: FONT_PX / this.engine.scale.val },
    });
  }

  /**
   * Saves the pending text when the user moves on: one being typed, or an answer still waiting for the keyboard to
   * close.
   */
  private keepText(): void {
    this.field.finish();
    if (this.pending?.text) super.onMouseEnd();
  }
}
