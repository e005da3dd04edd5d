/*
 * Turns the tool's callbacks into calls on a single GroupEditing, which holds the state of the
 * edit; this class keeps none itself. Selecting the tool starts the bus subscriptions, a press
 * grips a handle or picks a figure, moves and the release change it, and deselecting unsubscribes
 * and ends the edit.
 */
import { BaseItemToolClass } from '~/drawing-core/tools/BaseItemToolClass';
import { GroupEditing } from './GroupEditing';

/** The tool with which users change marks and labels. It makes no figures. */
export class GroupEditClass extends BaseItemToolClass {
  private readonly editing = new GroupEditing(this.engine);

  override onToolAdded(): void {
    this.engine.api('group-editing', this.editing);
  }

  override onToolSelect(): void {
    super.onToolSelect();
    this.editing.start();
  }

  override onToolDeselect(): void {
    super.onToolDeselect();
    this.editing.stop();
  }

  override onMouseStart(): void {
    this.engine.editor.startDraw();
    super.onMouseStart();
    this.editing.onMouseStart();
  }

  override onMouseMove(): void {
    this.editing.onMouseMove();
  }

  override onMouseEnd(): void {
    super.onMouseEnd();
    this.editing.onMouseEnd();
  }

  override onMouseFreeMove(): void {
    this.editing.onHover();
  }

  override onDrawCancel(): void {
    super.onDrawCancel();
    this.editing.cancel();
  }
}
