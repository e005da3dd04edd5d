import type Konva from 'konva';

export type Mark = Konva.Shape;

/** The marks of one opening of the editor, oldest first, with undo and redo. */
export class DrawQueue {
  private readonly marks: Mark[] = [];
  private undone: Mark[] = [];

  constructor(
    private readonly finished: Konva.Layer,
    /** Holds the newest mark, so that drawing it does not repaint all others. */
    private readonly newest: Konva.Layer,
  ) {}

  push(mark: Mark): void {
    for (const former of [...this.newest.getChildren()]) former.moveTo(this.finished);
    this.newest.add(mark);
    this.marks.push(mark);
    this.undone = [];
  }

  /** Returns the marks for another opening of the editor. This one is about to end. */
  takeAll(): readonly Mark[] {
    for (const mark of this.marks) mark.remove();
    return this.marks;
  }

  /** As JSON texts. */
  write(): string[] {
    return this.marks.map((mark) => mark.toJSON());
  }

  undo(): void {
    const mark = this.marks.pop();
    if (!mark) return;
    mark.remove();
    this.undone.push(mark);
  }

  redo(): void {
    const mark = this.undone.pop();
    if (!mark) return;
    this.finished.add(mark);
    this.marks.push(mark);
  }

  queueSize(): number {
    return this.marks.length;
  }

  redoSize(): number {
    return this.undone.length;
  }
}
