import { SelectToolClass } from '~/drawing-core/tools/SelectToolClass';
import { CursorPicture, type CursorPictureParams } from './CursorPicture';

/** Selects, and can show a picture under the pointer meanwhile. */
export class CafmSelectClass extends SelectToolClass {
  private readonly picture = new CursorPicture(this.engine);

  override onToolSelect(): void {
    super.onToolSelect();
    this.picture.set({});
  }

  override setToolParams(params: CursorPictureParams): void {
    this.picture.set(params);
  }

  override onMouseStart(): void {
    super.onMouseStart();
    this.picture.draw();
  }

  override onMouseFreeMove(): void {
    // During a press, the area shows the rectangle too.
    if (!this.engine.mouse.down) this.engine.area.clear();
    this.picture.draw();
  }

  override onMouseEnd(): void {
    super.onMouseEnd();
    this.picture.draw();
  }
}
