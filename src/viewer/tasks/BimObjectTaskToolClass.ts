import { SimpleTaskClass } from './SimpleTaskClass';
import type { TaskStartProps } from './TaskStartProps';

/** Pins a new task that is about a BIM object. */
export class BimObjectTaskToolClass extends SimpleTaskClass {
  private objectId = '';

  setBimObjectId(objectId: string): void {
    this.objectId = objectId;
  }

  override canUseTool(): boolean {
    return Boolean(this.objectId);
  }

  override onStart(): void {
    this.objectId = '';
  }

  /** The next task may lie in another room. */
  override onToolDeselect(): void {
    this.objectId = '';
    super.onToolDeselect();
  }

  override prepareStartProps(props: TaskStartProps): boolean {
    props.objectId = this.objectId;
    return true;
  }
}
