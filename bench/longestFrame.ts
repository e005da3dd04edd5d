import type { Engine } from '~/drawing-core/engine/Engine';
import { HostEvents } from '~/drawing-core/engine/HostEvents';

const FRAMES = 60;

declare const gc: () => void;

/** Moves fingers, given by their x, through the real input, and gives the longest script of a frame. */
export async function longestFrame(engine: Engine, fingersAt: (frame: number) => number[]): Promise<number> {
  const touch = (type: string, frame: number) => {
    for (const [pointerId, clientX] of fingersAt(frame).entries()) {
      const event = new PointerEvent(type, { pointerId, pointerType: 'touch', clientX, clientY: 400, bubbles: true });
      engine.dom.getCanvasElement().dispatchEvent(event);
    }
  };
  await new Promise<void>((resolve) => engine.api.fitToScreen().then(() => resolve()));
  // The browser paints canvases only when a frame needs them, and nobody touches a plan that he does not see yet.
  for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  // The baselines leave much garbage, whose collection would fall into a frame.
  gc();
  const before = engine.offset.x;
  let longest = 0;
  for (let frame = 0; frame <= FRAMES; frame++) {
    await new Promise(requestAnimationFrame);
    const type = frame === FRAMES ? 'pointerup' : frame ? 'pointermove' : 'pointerdown';
    const startedAt = performance.now();
    touch(type, frame);
    longest = Math.max(longest, performance.now() - startedAt);
  }
  if (engine.offset.x === before) throw new Error('the plan did not follow the fingers');
  await new Promise((resolve) => engine.api.one(HostEvents.drawEnd, resolve));
  return longest;
}
