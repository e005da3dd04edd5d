import equal from 'fast-deep-equal';
import { action, makeObservable, observable, observableRef } from 'mobx';
import type { CafmHost, ViewerElement } from '~/cafm-viewer/host/CafmHost';
import type { CursorMode } from '~/cafm-viewer/host/CURSOR_TOOLS';
import { CafmHostEvents } from '~/cafm-viewer/engine/CafmHostEvents';
import { loadCafm } from '~/cafm-viewer/host/loadCafm';
import { answerPrompt } from '~/drawing-core/editor/answerPrompt';
import type { PromptRequest } from '~/drawing-core/editor/FenpointPromptEventSender';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import { joinBoxes } from '~/drawing-core/parts/Box';
import type { Point } from '~/drawing-core/parts/FigureData';
import { makeLogger } from '~/kernel/base/makeLogger';
import { notify } from '~/kernel/ports/notify';
import { clone } from '~/kernel/values/objects/clone';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { CAFM_ACTION, type CafmToolId } from './CAFM_ACTION';
import type { CafmMark } from './CafmFormData';
import { CafmUtils, isPin, PIN_SIZE } from './CafmUtils';
import { viewerTurns } from './viewerTurns';

interface Position {
  left: number;
  top: number;
}

interface Listeners {
  /** The user has changed the marks. Receives all of them. */
  onChange: (marks: readonly CafmMark[]) => void;
  /** The user has tapped a pin. */
  onTap?: (pin: CafmMark) => void;
}

/** The square in which the delete button stands, px. */
export const DELETE_BUTTON_SIZE = 56;

const MODES: Readonly<Record<CafmToolId, CursorMode>> = {
  move: 'Pan',
  cursor: 'Select',
  image: 'DrawImage',
  arrow: 'DrawArrow',
  line: 'DrawLine',
  box: 'DrawBox',
  circle: 'DrawCircle',
  cross: 'DrawCross',
  pen: 'DrawPen',
  polygon: 'DrawPolygon',
  text: 'DrawText',
};

/** The failures that leave the user without a drawing, or with an incomplete one. */
const FAILURES: Readonly<Record<number, string>> = { 50: 'viewer.error.noManifest', 52: 'viewer.error.noChunk' };

const EVENTS = '.cafm-widget';
const logger = makeLogger('cafm');

const between = (least: number, value: number, most: number) => Math.max(least, Math.min(value, most));

/** A drawing on which the user places a pin and shapes. */
export class CafmPresenter {
  selectedActionId: CafmToolId = CAFM_ACTION.MOVE;
  /** The position of the button that deletes the selected marks. */
  position: Position | null = null;
  /** The drawing is there, and with it the marks. */
  isLoaded = false;
  /** There is no drawing, or only a part of it. */
  hasFailed = false;
  /** A finger cannot type on the drawing itself, so the user is asked for the text. */
  textRequest?: PromptRequest;
  private url = '';
  private shapes: readonly CafmMark[] = [];
  /** The marks that the viewer has received or made, in the same order. */
  private drawn: readonly CafmMark[] = [];
  private isRefreshing = false;
  /** The pin under the pointer at the last press, and where the drawing was. */
  private pressed?: { pin: CafmMark; offset: Point };
  private element?: HTMLElement;
  private listeners?: Listeners;
  private cafm?: CafmHost;
  private viewer?: ViewerElement;
  private readonly starts = latestOnly();
  private readonly loads = latestOnly();

  constructor() {
    makeObservable<this, 'setIsLoaded' | 'setHasFailed' | 'selectAction' | 'setTextRequest'>(this, {
      selectedActionId: observable,
      position: observableRef,
      isLoaded: observable,
      hasFailed: observable,
      textRequest: observableRef,
      setPosition: action,
      setIsLoaded: action,
      setHasFailed: action,
      selectAction: action,
      setTextRequest: action,
    });
  }

  /** Downloads the viewer and opens the drawing. Never rejects. */
  async initialize(url: string, marks: readonly CafmMark[], element: HTMLElement, listeners: Listeners): Promise<void> {
    Object.assign(this, { url, shapes: marks, element, listeners });
    await this.start();
  }

  /** Tries again after a failure. */
  reload = (): void => {
    if (this.viewer) this.load();
    else void this.start();
  };

  unmount(): void {
    this.starts.drop();
    viewerTurns.leave(this);
    this.cafm = this.element = this.listeners = undefined;
    this.shapes = [];
  }

  startViewer(): void {
    const { cafm, element } = this;
    this.viewer = cafm?.initViewer(element!, { width: '100%' });
    if (!cafm || !this.viewer) return;
    Object.assign(this.viewer, {
      OnError: (code: number, message: string) => logger.error(`the viewer reports ${code}: ${message}`),
      OnSelect: () => this.followSelection(),
      OnDeselect: () => this.followSelection(),
      onShapeCreate: (mark: CafmMark) => this.onShapeCreate(mark),
    });
    const { fenPoint } = cafm;
    fenPoint.on(HostEvents.drawEnd, EVENTS, () => this.followSelection());
    fenPoint.on(HostEvents.removedElement, EVENTS, (parts) => this.onRemove(parts.map((part) => part.getId())));
    fenPoint.on(HostEvents.textPrompt, EVENTS, (request) => {
      fenPoint.trig(request.catchEv);
      this.setTextRequest(request);
    });
    fenPoint.on(CafmHostEvents.pinTapped, EVENTS, (pin) => {
      this.pressed = { pin: pin as CafmMark, offset: fenPoint.offset() };
    });
    this.selectAction(CAFM_ACTION.MOVE);
    this.load();
  }

  stopViewer(): void {
    this.loads.drop();
    this.cafm?.fenPoint.off(EVENTS);
    this.cafm?.fenPoint.stop();
    this.viewer = undefined;
    this.setIsLoaded(false);
    this.setPosition(null);
    this.setTextRequest(undefined);
  }

  loadPlanByUrl(url: string): void {
    if (url === this.url) return;
    this.url = url;
    if (this.viewer) this.load();
  }

  /** Replaces the marks. Before the drawing has loaded, they wait for it. */
  setShapes(marks: readonly CafmMark[]): void {
    this.shapes = marks;
    if (this.isLoaded) this.refresh();
  }

  setPosition(position: Position | null): void {
    this.position = position;
  }

  onClickAction(id: CafmToolId): void {
    this.selectAction(id);
    if (id !== CAFM_ACTION.CURSOR) this.viewer?.ClearSelection();
    const picture = { imageUrl: this.getPinPicture(), initWidth: PIN_SIZE.w, initHeight: PIN_SIZE.h };
    this.viewer?.CursorMode(MODES[id], id === CAFM_ACTION.IMAGE ? picture : undefined);
  }

  /** Ends a polygon or a text that is under way, which would be lost if the user saved now. */
  finishDrawing(): void {
    const { selectedActionId: id, textRequest } = this;
    // The press may be on the dialog that asks for the text.
    if (textRequest || (id !== CAFM_ACTION.POLYGON && id !== CAFM_ACTION.TEXT)) return;
    this.viewer?.CursorMode(MODES.move);
    this.viewer?.CursorMode(MODES[id]);
  }

  /** Places the text, or nothing if it is empty. */
  onEnterText(text: string): void {
    const request = this.textRequest;
    this.setTextRequest(undefined);
    if (request) answerPrompt(request, text);
  }

  /** The press has ended. It was no tap if it has moved the drawing. */
  onClickDrawing(): void {
    const { pressed } = this;
    this.pressed = undefined;
    if (pressed && equal(pressed.offset, this.cafm?.fenPoint.offset())) this.listeners?.onTap?.(pressed.pin);
  }

  /** Removes the selected marks, like the Delete key, which the viewer handles itself. */
  deleteAnno(): void {
    this.viewer?.ClearShapes(this.getSelected());
  }

  private async start(): Promise<void> {
    this.setHasFailed(false);
    const isCurrent = this.starts.next();
    try {
      const cafm = await loadCafm();
      if (!isCurrent()) return;
      // For scripts of the page, like the viewer itself.
      Object.assign(window, { changePinColor: CafmUtils.changePinColor });
      this.cafm = cafm;
      viewerTurns.take(this);
    } catch (failure) {
      if (!isCurrent()) return;
      this.setHasFailed(true);
      showLostConnection('the viewer of drawings could not be loaded', failure);
    }
  }

  /** A new pin looks like the former one, unless that could not be drawn. */
  private getPinPicture(): string {
    const pin = this.shapes.find(isPin);
    const isShown = pin?.id && this.cafm?.fenPoint.isElementExist(pin.id);
    return isShown ? pin.imageUrl : CafmUtils.PIN_PICTURE;
  }

  private setIsLoaded(isLoaded: boolean): void {
    this.isLoaded = isLoaded;
  }

  private setHasFailed(hasFailed: boolean): void {
    this.hasFailed = hasFailed;
  }

  private setTextRequest(request: PromptRequest | undefined): void {
    this.textRequest = request;
  }

  private selectAction(id: CafmToolId): void {
    this.selectedActionId = id;
  }

  private load(): void {
    const isCurrent = this.loads.next();
    this.setIsLoaded(false);
    this.setHasFailed(false);
    this.drawn = [];
    const loading = this.viewer!.LoadDrawing(this.url, [], []);
    loading.then(([code]) => {
      if (!isCurrent()) return;
      if (loading.isFail) return this.tellFailure(Number(code));
      this.setIsLoaded(true);
      this.refresh();
    });
  }

  private tellFailure(code: number): void {
    this.setHasFailed(true);
    const text = FAILURES[code];
    if (text) notify('error', text);
  }

  /** While a view loads page by page, each page only adds to the marks. */
  private refresh(): void {
    const { drawn, shapes, viewer } = this;
    const isContinued = drawn.every((mark, index) => equal(mark, shapes[index]));
    this.isRefreshing = true;
    this.drawn = shapes;
    // These ids include the pins whose pictures are still loading.
    if (!isContinued) viewer!.ClearShapes(drawn.flatMap(({ id }) => id ?? []));
    const added = isContinued ? shapes.slice(drawn.length) : shapes;
    // The viewer writes into the records.
    if (added.length) viewer!.AddShapes(clone(added));
    this.isRefreshing = false;
  }

  /** Called for every mark on the drawing, also for those that were added by `refresh`. */
  private onShapeCreate(mark: CafmMark): void {
    if (!this.isRefreshing && this.shapes.every(({ id }) => id !== mark.id)) this.onAdd(mark);
  }

  /** A drawing has one pin: a new one takes the place of the former. */
  private onAdd(mark: CafmMark): void {
    const former = isPin(mark) ? this.shapes.find(isPin) : undefined;
    if (!former) return this.change([...this.shapes, mark]);
    const pin = former.item === undefined ? mark : { ...mark, item: former.item };
    this.change(this.shapes.map((each) => (each === former ? pin : each)));
    this.viewer?.ClearShapes(former.id!);
  }

  /** The user has deleted marks, by the button or by the key. */
  private onRemove(ids: readonly string[]): void {
    const left = this.shapes.filter(({ id }) => !ids.includes(id!));
    if (this.isRefreshing || left.length === this.shapes.length) return;
    this.onClickAction(CAFM_ACTION.MOVE);
    this.change(left);
  }

  private change(marks: readonly CafmMark[]): void {
    this.shapes = this.drawn = marks;
    this.listeners?.onChange(marks);
  }

  /** Rooms can be selected as well, but not deleted. */
  private getSelected(): string[] {
    const ids = new Set(this.shapes.map(({ id }) => id));
    return this.viewer?.GetSelected().filter((id) => ids.has(id)) ?? [];
  }

  /** Places the delete button at the selected marks, inside the drawing. */
  private followSelection(): void {
    const figures = this.getSelected().flatMap((id) => this.cafm!.fenPoint.getElementById(id) ?? []);
    if (!figures.length) return this.position ? this.setPosition(null) : undefined;
    const box = joinBoxes(figures.map((figure) => figure.getScreenBounds()));
    const { width, height } = this.element!.getBoundingClientRect();
    const left = (box.minx + box.maxx - DELETE_BUTTON_SIZE) / 2;
    const top = (figures.length > 1 ? (box.miny + box.maxy + DELETE_BUTTON_SIZE) / 2 : box.miny) - DELETE_BUTTON_SIZE;
    this.setPosition({
      left: between(0, left, width - DELETE_BUTTON_SIZE),
      top: between(0, top, height - DELETE_BUTTON_SIZE),
    });
  }
}
