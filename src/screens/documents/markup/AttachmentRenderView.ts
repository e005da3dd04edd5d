import Konva from 'konva';
import type { ZoomImage } from '../preview/ZoomImage';
import { DrawQueue, type Mark } from './DrawQueue';
import type { Point } from './MarkupTool';
import { ToolBox } from './ToolBox';

/** Up to this longer side a mark has the sizes of its tool; on a larger picture it grows with it. */
const USUAL_SIDE = 1000;
/** A canvas that the browser refuses is tried again at this part of its size. */
const SMALLER = 0.8;
/**
 * On a longer side than this the marks are stretched. Drawing them takes three more canvases, of 400 MB each for 100
 * megapixels.
 */
const SHARP_SIDE = 4096;

interface Parts {
  /** The picture, as it is shown. */
  picture: HTMLImageElement;
  toolBar: HTMLElement;
  zoom: ZoomImage;
  /** The media type of the saved picture. One that the browser cannot write becomes PNG. */
  type: string;
  onSave: (dataUrl: string) => void;
  /** What a former opening has left unsaved. */
  marks?: readonly Mark[];
}

/** The user's marks over a picture, in the picture's own pixels at any zoom. */
export class AttachmentRenderView {
  private readonly stage: Konva.Stage;
  private readonly queue: DrawQueue;
  private readonly toolBox: ToolBox;
  private readonly bindings = new AbortController();
  private isDrawing = false;

  constructor(private readonly parts: Parts) {
    const { picture, toolBar, zoom } = parts;
    const place = document.createElement('div');
    place.className = 'markup-place';
    picture.after(place);
    this.stage = new Konva.Stage({ container: place, listening: false });
    const layers = [new Konva.Layer({ listening: false }), new Konva.Layer({ listening: false })] as const;
    this.stage.add(...layers);
    this.queue = new DrawQueue(...layers);
    for (const mark of parts.marks ?? []) this.queue.push(mark);
    const unit = Math.max(1, picture.naturalWidth / USUAL_SIDE, picture.naturalHeight / USUAL_SIDE);
    this.toolBox = new ToolBox(toolBar, this.queue, zoom, unit, () => this.applyChanges(), this.bindings.signal);
    this.fit();
    this.followPointer(place);
  }

  isChanged(): boolean {
    return this.queue.queueSize() > 0;
  }

  takeMarks(): readonly Mark[] {
    return this.queue.takeAll();
  }

  writeMarks(): string[] {
    return this.queue.write();
  }

  /** Follows a picture that the window has made smaller or larger. */
  fit(): void {
    const { offsetWidth: width, offsetHeight: height, naturalWidth } = this.parts.picture;
    this.stage.setAttrs({ width, height, scaleX: width / naturalWidth, scaleY: width / naturalWidth });
  }

  destroy(): void {
    this.bindings.abort();
    this.stage.container().remove();
    this.stage.destroy();
  }

  private followPointer(place: HTMLElement): void {
    const { signal } = this.bindings;
    const end = (event: PointerEvent) => {
      // A second finger may touch the picture meanwhile, or a palm.
      if (!this.isDrawing || !event.isPrimary) return;
      this.isDrawing = false;
      this.toolBox.tool?.mupAction(this.toPicture(event));
      this.toolBox.update();
    };
    place.addEventListener(
      'pointerdown',
      (event) => {
        const { tool } = this.toolBox;
        if (!tool || !event.isPrimary || event.button) return;
        event.preventDefault();
        this.isDrawing = true;
        tool.mdownAction(this.toPicture(event));
      },
      { signal },
    );
    place.addEventListener(
      'pointermove',
      (event) => {
        if (this.isDrawing && event.isPrimary) this.toolBox.tool?.mmoveAction(this.toPicture(event));
      },
      { signal },
    );
    for (const name of ['pointerup', 'pointerleave', 'pointercancel'] as const) {
      place.addEventListener(name, end, { signal });
    }
  }

  /** The box on the screen takes part in the zoom. */
  private toPicture({ clientX, clientY }: PointerEvent): Point {
    const { picture } = this.parts;
    const { left, top, width, height } = picture.getBoundingClientRect();
    return {
      x: ((clientX - left) / width) * picture.naturalWidth,
      y: ((clientY - top) / height) * picture.naturalHeight,
    };
  }

  private applyChanges(): void {
    const { picture, type, onSave } = this.parts;
    const canvas = makeCanvas(picture.naturalWidth, picture.naturalHeight);
    const { width, height } = canvas;
    const context = canvas.getContext('2d')!;
    if (type === 'image/jpeg') {
      // A transparent picture may have the name of a JPEG, which would show black in place of its background.
      context.fillStyle = 'white';
      context.fillRect(0, 0, width, height);
    }
    context.drawImage(picture, 0, 0, width, height);
    const sharpness = Math.min(1, SHARP_SIDE / Math.max(width, height));
    const marks = this.stage.toCanvas({ pixelRatio: (sharpness * width) / this.stage.width() });
    context.drawImage(marks, 0, 0, width, height);
    onSave(canvas.toDataURL(type));
  }
}

/**
 * A canvas of this size, or of the largest that the browser takes: a larger one stays empty, and so would the photo.
 */
function makeCanvas(width: number, height: number): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d')!;
  context.fillRect(0, 0, 1, 1);
  const isUsable = context.getImageData(0, 0, 1, 1).data[3]! > 0;
  context.clearRect(0, 0, 1, 1);
  return isUsable ? canvas : makeCanvas(Math.floor(width * SMALLER), Math.floor(height * SMALLER));
}
