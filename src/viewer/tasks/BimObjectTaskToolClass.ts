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

  /** If the user has closed the prompt, his next tap may be meant for another room. */
  override onParentMouseEnd(): void {
    super.onParentMouseEnd();
    const { api, tools } = this.engine;
    if (tools.getCurrentTool() === this) api.setDefaultState();
  }

  override prepareStartProps(props: TaskStartProps): boolean {
    props.objectId = this.objectId;
    return true;
  }
}
