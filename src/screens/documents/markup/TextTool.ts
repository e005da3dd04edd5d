import Konva from 'konva';
import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import type { DrawQueue } from './DrawQueue';
import type { MarkupTool, Pen } from './MarkupTool';

const FONT_SIZE = 24;
const LONGEST = 100;
/** In font sizes. In a narrower place, every word would be broken. */
const LEAST_WIDTH = 5;

/** Asks for a text and puts it at the press point. `onAdded` is called then, long after the press has ended. */
export function TextTool(queue: DrawQueue, pen: () => Pen, onAdded: () => void): MarkupTool {
  let isAsking = false;
  return {
    mdownAction({ x, y }) {
      if (isAsking) return;
      isAsking = true;
      ConfirmPlugin.prompt(
        '{{attachments.enterText}}',
        (text) => {
          isAsking = false;
          const { color: fill, unit } = pen();
          const fontSize = FONT_SIZE * unit;
          const mark = new Konva.Text({ x, y, text: text.slice(0, LONGEST), fontSize, fill, listening: false });
          queue.push(mark);
          // Who dictates gets there soon, and the letters are too small to see that some are missing.
          if (text.length > LONGEST) notify('warning', translateText('system.textCut', LONGEST));
          // There is none if the editor was closed meanwhile.
          const stage = mark.getStage();
          // What runs over the edge of the picture would be cut off, so a long text goes on in the next line.
          if (stage) {
            const [right, bottom] = [stage.width() / stage.scaleX(), stage.height() / stage.scaleY()];
            mark.x(Math.max(0, Math.min(x, right - Math.min(mark.width(), LEAST_WIDTH * fontSize))));
            mark.width(right - mark.x());
            mark.y(Math.max(0, Math.min(y, bottom - mark.height())));
          }
          onAdded();
        },
        () => void (isAsking = false),
      );
    },
    mmoveAction() {},
    mupAction() {},
  };
}
