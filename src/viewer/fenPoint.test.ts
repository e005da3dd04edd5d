import { expect, onTestFinished, test } from 'vitest';
import { fenPoint } from './fenPoint';

test("the toolbox of the app's engine comes and goes with each run", () => {
  const el = document.body.appendChild(document.createElement('div'));
  onTestFinished(() => el.remove());
  el.style.cssText = 'width: 400px; height: 300px';
  for (let run = 0; run < 2; run++) {
    fenPoint.start({ el });
    expect(el.querySelectorAll('.edit-toolbox')).toHaveLength(1);
    fenPoint.stop();
    expect(el.childElementCount).toBe(0);
  }
});
