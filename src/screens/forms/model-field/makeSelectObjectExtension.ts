import { Broadcast } from '~/kernel/base/Broadcast';
import { Helper } from '~/kernel/Helper';
import { latestOnly } from '~/kernel/values/latestOnly';
import { ForgeEvents, type ForgeObject } from '~/vocabulary/events/plans/ForgeEvents';
import type { ForgeExtensionClass, ForgeViewing } from './ForgeLibrary';

/** On a device, the viewer selects the tapped object only after it has ruled out a double tap. */
const DEVICE_DELAY_MS = 300;
/** A pointer that went further has turned the model. */
const MOST_CLICK_DISTANCE_PX = 6;

/** While loaded, a click on an object picks it. */
export function makeSelectObjectExtension({ Extension }: ForgeViewing): ForgeExtensionClass {
  return class SelectObjectExtension extends Extension {
    private readonly picks = latestOnly();
    private cursor = '';
    private pressedAt = { x: 0, y: 0 };

    override load(): boolean {
      const { canvas, container } = this.viewer;
      this.cursor = canvas.style.cursor;
      canvas.style.cursor = 'crosshair';
      // Captured, since the viewer may keep the event for itself.
      container.addEventListener('pointerdown', this.press, true);
      container.addEventListener('click', this.click);
      return true;
    }

    override unload(): boolean {
      const { canvas, container } = this.viewer;
      this.picks.drop();
      canvas.style.cursor = this.cursor;
      container.removeEventListener('pointerdown', this.press, true);
      container.removeEventListener('click', this.click);
      return true;
    }

    private readonly press = ({ clientX: x, clientY: y }: PointerEvent): void => {
      this.pressedAt = { x, y };
    };

    /** The objects picked before are highlighted, thus selected: a toolbar button must not pick them again. */
    private readonly click = ({ target, clientX, clientY }: MouseEvent): void => {
      const { x, y } = this.pressedAt;
      if (target !== this.viewer.canvas || Math.hypot(clientX - x, clientY - y) > MOST_CLICK_DISTANCE_PX) return;
      const isNewest = this.picks.next();
      const pick = () => isNewest() && this.pick(isNewest);
      if (Helper.isNative) setTimeout(pick, DEVICE_DELAY_MS);
      else pick();
    };

    private pick(isNewest: () => boolean): void {
      const ids = this.viewer.getSelection();
      const picked: ForgeObject[] = [];
      for (const id of ids) {
        this.viewer.getProperties(id, ({ dbId, name }) => {
          picked.push({ id: dbId, name });
          if (picked.length === ids.length && isNewest()) Broadcast.trig(ForgeEvents.onSelectObject, picked);
        });
      }
    }
  };
}
