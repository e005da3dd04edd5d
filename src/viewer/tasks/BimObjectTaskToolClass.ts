import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { SELECTABLE_AREA } from '../bim/BIM_CONST';
import { SimpleTaskClass } from './SimpleTaskClass';
import type { TaskStartProps } from './TaskStartProps';

/** A pin that is nearer to its room may be meant for the wall. */
const BESIDE_PX = 18;

const isRoom = (part: BasePartClass | undefined) => part?.propPointsType() === SELECTABLE_AREA;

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
    props.objectId = this.findOtherRoom(props) ?? this.objectId;
    return true;
  }

  /** The user may have gone on to another room since he tapped the first. What he pins beside a door is still about the door. */
  private findOtherRoom({ points: [tip] }: TaskStartProps): string | undefined {
    const { elements, canvas, crossing } = this.engine;
    const first = elements.getElementById(this.objectId);
    if (!tip || !first || !isRoom(first)) return undefined;
    const place = canvas.getClip(tip.x, tip.y, BESIDE_PX);
    if (crossing.isBoxCrossingBox(first.getSeenBox(), place)) return undefined;
    const room = elements.getHoverable().find((part) => isRoom(part) && crossing.detectCrossSelection(part, place));
    return room?.getId();
  }
}
