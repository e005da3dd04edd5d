import { translateText } from '../ports/translateText';
import { guid } from '../values/guid';

const SHARE_OF_CHILD = 100;

export interface ProgressRecord {
  readonly parentId: string | null;
  readonly id: string;
  readonly title: string;
  total: number;
  progress: number;
  percent: number;
}

export interface ProgressOptions {
  /** This node's part of the title's translation key. The parts of its ancestors come before it. */
  translate?: string;
  parent?: ProgressClass;
  onStart?: () => void;
  onStop?: () => void;
  onProgress?: (title: string, record: ProgressRecord) => void;
}

/** Progress of a work that may consist of smaller ones. */
export class ProgressClass {
  isWorking = false;
  private readonly children: ProgressClass[] = [];
  private readonly record: ProgressRecord;

  constructor(
    readonly name: string,
    private readonly options: ProgressOptions = {},
  ) {
    const getTitle = () => this.getTitle();
    this.record = {
      parentId: options.parent?.getId() ?? null,
      id: guid(),
      get title() {
        return getTitle();
      },
      total: 0,
      progress: 0,
      percent: 0,
    };
  }

  getId(): string {
    return this.record.id;
  }

  /** Returns the live record, not a copy: it follows the progress and the user's language. */
  getEv(): ProgressRecord {
    return this.record;
  }

  createSubProgress(name: string, options: ProgressOptions = {}): ProgressClass {
    const child = new ProgressClass(name, { ...options, parent: this });
    this.children.push(child);
    return child;
  }

  /** Without a total, each descendant counts 100. */
  startProgress(total?: number): void {
    const descendants = this.dropAll();
    this.isWorking = true;
    this.record.total = total ?? SHARE_OF_CHILD * descendants;
    this.options.onStart?.();
  }

  stopProgress(): void {
    this.dropAll();
    this.options.onStop?.();
  }

  dropProgress(): void {
    this.isWorking = false;
    Object.assign(this.record, { progress: 0, percent: 0, total: 0 });
  }

  progressMe(value = this.record.progress + 1): void {
    const { record } = this;
    const percent = record.total && Math.round((100 * value) / record.total);
    if (percent > 100) {
      Object.assign(record, { percent: 100, progress: record.total });
      return;
    }
    Object.assign(record, { percent, progress: value });
    this.report(record.title);
  }

  progressFromChild(title: string): void {
    if (!this.children.length) return;
    const sum = this.children.reduce((percents, child) => percents + child.record.percent, 0);
    const percent = sum / this.children.length;
    Object.assign(this.record, { percent, progress: (percent * this.record.total) / 100 });
    this.report(title);
  }

  private report(title: string): void {
    this.options.parent?.progressFromChild(title);
    this.options.onProgress?.(title, this.record);
  }

  /** Resets this node and its descendants. Returns the number of descendants. */
  private dropAll(): number {
    this.dropProgress();
    return this.children.reduce((count, child) => count + 1 + child.dropAll(), 0);
  }

  private getTitle(): string {
    const key = this.getTitleKey();
    const title = translateText(key);
    return title === key ? translateText(`${key}.title`) : title;
  }

  private getTitleKey(): string {
    const { parent, translate = 'progress' } = this.options;
    return parent ? `${parent.getTitleKey()}.${translate}` : translate;
  }
}
