import type { Engine } from './engine/Engine';

type Spot = readonly [x: number, y: number];

/** A simulated mouse or finger, for an engine in the corner of the page. Events go to the element at the spot. */
export function testHand(engine: Engine, { pointerType = 'mouse', pointerId = 1 } = {}) {
  let at: Spot = [0, 0];

  function send(type: string, spot = at, target = document.elementFromPoint(...spot)): void {
    at = spot;
    const place = { clientX: spot[0], clientY: spot[1], bubbles: true, cancelable: true };
    target!.dispatchEvent(
      type === 'wheel'
        ? new WheelEvent(type, { ...place, deltaY: -100 })
        : new PointerEvent(type, { ...place, pointerType, pointerId }),
    );
  }

  const hand = {
    move: (spot: Spot) => send('pointermove', spot),
    press: (spot: Spot) => send('pointerdown', spot),
    release: () => send('pointerup'),
    turnWheel: () => send('wheel'),
    /** With one spot, a tap. */
    drag(from: Spot, ...way: Spot[]): void {
      hand.press(from);
      way.forEach(hand.move);
      hand.release();
    },
    /** The middle of an element of the engine. */
    find(selector: string): Spot {
      const { x, y, width, height } = engine.dom.getBaseElement().querySelector(selector)!.getBoundingClientRect();
      return [x + width / 2, y + height / 2];
    },
    click: (selector: string) => hand.drag(hand.find(selector)),
  };
  return hand;
}
