import { SimpleCssColorPikerClass } from '~/viewer/color-picker/SimpleCssColorPikerClass';
import type { ZoomImage } from '../preview/ZoomImage';
import type { DrawQueue } from './DrawQueue';
import { ArrowTool, CircleTool, LineTool, PenTool, RectangleTool } from './dragTools';
import type { MarkupTool } from './MarkupTool';
import { TextTool } from './TextTool';
import { WeightPicker } from './WeightPicker';

const RED = '#ff0000';
const HAND = 'hand';
const TOOLS = {
  pen: PenTool,
  line: LineTool,
  rect: RectangleTool,
  circle: CircleTool,
  arrow: ArrowTool,
  text: TextTool,
};

/** The tool bar of the markup editor. The hand moves the picture, and is no tool that draws. */
export class ToolBox {
  tool: MarkupTool | undefined;
  private readonly colorPicker: SimpleCssColorPikerClass;
  private readonly weightPicker: WeightPicker;
  private color = RED;

  constructor(
    private readonly bar: HTMLElement,
    private readonly queue: DrawQueue,
    private readonly zoom: ZoomImage,
    private readonly unit: number,
    onSave: () => void,
    signal: AbortSignal,
  ) {
    this.colorPicker = new SimpleCssColorPikerClass(this.find('color-picker-container'), {
      showAlpha: false,
      onChange: (color) => this.setColor(color),
    });
    this.colorPicker.show(RED);
    this.setColor(RED);
    this.weightPicker = new WeightPicker(this.find('weight-picker'), this.find('weight-picker-container'), signal);
    const actions: Readonly<Record<string, () => void>> = {
      undo: () => queue.undo(),
      redo: () => queue.redo(),
      save: () => queue.queueSize() && onSave(),
    };
    bar.addEventListener(
      'click',
      ({ target }) => {
        const { id } = (target as Element).closest('button') ?? {};
        if (!id) return;
        if (id in actions) actions[id]!();
        else if (id === HAND || id in TOOLS) this.chooseTool(id);
        this.update();
      },
      { signal },
    );
    // The bar's popup closes its pickers when the user taps anywhere else.
    bar.ownerDocument.addEventListener('click', ({ target }) => this.togglePickers(target as Element), { signal });
    this.chooseTool(HAND);
    this.update();
  }

  update(): void {
    const [marks, undone] = [this.queue.queueSize(), this.queue.redoSize()];
    for (const [id, isOn] of Object.entries({ undo: marks, redo: undone, save: marks })) {
      const button = this.find(id);
      button.classList.toggle('disabled', !isOn);
      button.setAttribute('aria-disabled', String(!isOn));
    }
  }

  private find(id: string): HTMLElement {
    return this.bar.querySelector<HTMLElement>(`#${id}`)!;
  }

  private chooseTool(id: string): void {
    const pen = () => ({ color: this.color, weight: this.weightPicker.weight, unit: this.unit });
    this.tool = id === HAND ? undefined : TOOLS[id as keyof typeof TOOLS](this.queue, pen, () => this.update());
    for (const button of this.bar.querySelectorAll('.tool-btn')) {
      button.classList.toggle('active', button.id === id);
      button.setAttribute('aria-pressed', String(button.id === id));
    }
    if (this.tool) this.zoom.stopDrag();
    else this.zoom.startDrag();
  }

  private setColor(color: string): void {
    this.color = color;
    this.bar.querySelector<HTMLElement>('.indicator')!.style.backgroundColor = color;
  }

  private togglePickers(target: Element): void {
    if (target.closest('.simple-css-color-picker')) return;
    const opened = `${target.closest('button')?.id}-container`;
    for (const panel of this.bar.querySelectorAll<HTMLElement>('.picker')) {
      panel.hidden = panel.id !== opened || !panel.hidden;
    }
  }
}
