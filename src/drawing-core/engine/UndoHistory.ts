import { clone } from '~/kernel/values/objects/clone';
import type { PartData } from '../parts/FigureData';
import type { Engine } from './Engine';

export interface UndoState {
  code: number;
  undo: () => void;
  redo?: () => void;
}

const MOST_STATES = 10;

/** The user's last steps. They are kept across sheets and restarts of the engine. */
export class UndoHistory {
  readonly codes = { ADD_NEW: 10, REMOVE: 11, TRANSFORM: 12 } as const;
  private states: UndoState[] = [];
  /** How many of the states are done; the others wait for a redo. */
  private done = 0;
  private mostStates = MOST_STATES;
  private isEnabled = true;
  private isApplying = false;

  constructor(private readonly engine: Engine) {}

  push(code: number, undo: () => void, redo: () => void): void {
    this.pushRedo(this.pushUndo(code, undo), redo);
  }

  /** Begins a state. Returns undefined while the history is disabled, or is itself undoing or redoing. */
  pushUndo(code: number, undo: () => void): UndoState | undefined {
    return this.isRecording() ? { code, undo } : undefined;
  }

  /** Completes a state and keeps it; what was undone before can't be redone any more. */
  pushRedo(state: UndoState | undefined, redo: () => void): void {
    if (!this.isRecording()) return;
    if (!state) {
      this.engine.log('history').error('currState for redo action is not defined');
      return;
    }
    this.states = [...this.states.slice(0, this.done), { ...state, redo }];
    if (this.mostStates > 0) this.states = this.states.slice(-this.mostStates);
    this.done = this.states.length;
  }

  undo(): void {
    if (!this.isEnabled || !this.done) return;
    this.done--;
    this.apply(this.states[this.done]!.undo);
  }

  redo(): void {
    if (!this.isEnabled || this.done === this.states.length) return;
    this.done++;
    this.apply(this.states[this.done - 1]!.redo!);
  }

  clear(): void {
    this.states = [];
    this.done = 0;
  }

  enable(isEnabled = this.isEnabled): boolean {
    this.isEnabled = isEnabled;
    return isEnabled;
  }

  /** Makes a change that is not the user's, so there is nothing to undo. */
  ignore(change: () => void): void {
    const wasEnabled = this.isEnabled;
    this.isEnabled = false;
    try {
      change();
    } finally {
      this.isEnabled = wasEnabled;
    }
  }

  setMaxStates(count: number): void {
    if (Number(count)) this.mostStates = Number(count);
  }

  getStates(): readonly UndoState[] {
    return this.states;
  }

  /** Records that figures were added, or with `isReversed` removed. Their data is copied, since it may change later. */
  createElementsPoints(code: number, figures: readonly PartData[], isReversed = false): void {
    if (!this.isRecording() || !figures.length) return;
    const copies = figures.map((figure) => clone(figure));
    const ids = copies.map(({ id }) => id!);
    const add = () => this.engine.api.addElement(copies.map((figure) => clone(figure)));
    const remove = () => this.engine.api.removeElement(ids);
    this.push(code, isReversed ? add : remove, isReversed ? remove : add);
  }

  private isRecording(): boolean {
    return this.isEnabled && !this.isApplying;
  }

  private apply(operation: () => void): void {
    this.isApplying = true;
    try {
      operation();
    } finally {
      this.isApplying = false;
    }
  }
}
