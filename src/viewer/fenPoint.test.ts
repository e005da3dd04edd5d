import { expect, onTestFinished, test } from 'vitest';
import * as engine from './fenPoint';

test("the app's engine has all its parts before it starts, and its toolbox comes and goes with each run", () => {
  expect(Object.entries(engine).filter(([, part]) => !part)).toEqual([]);

  const el = document.body.appendChild(document.createElement('div'));
  onTestFinished(() => el.remove());
  el.style.cssText = 'width: 400px; height: 300px';
  for (let run = 0; run < 2; run++) {
    engine.fenPoint.start({ el });
    expect(el.querySelectorAll('.edit-toolbox')).toHaveLength(1);
    engine.fenPoint.stop();
    expect(el.childElementCount).toBe(0);
  }
});
