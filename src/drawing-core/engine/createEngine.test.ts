import { expect, test, vi } from 'vitest';
import { startTestEngine } from '../testEngine';
import { coreComponents } from './coreComponents';

test('a start ends the run before, also when there is no element for the next', () => {
  const steps: string[] = [];
  const note = (name: string) => ({
    start: () => void steps.push(`${name} on`),
    stop: () => void steps.push(`${name} off`),
  });
  const once = { start: () => void steps.push('once') };
  const components = { ...coreComponents, first: () => note('first'), once: () => once, last: () => note('last') };
  const engine = startTestEngine({ profile: { components } });
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});

  const el = engine.dom.getBaseElement();
  engine.start({ el });
  expect(el.querySelectorAll('canvas')).toHaveLength(1);
  engine.start({ el: '.nowhere' });
  expect(error.mock.lastCall).toContain('Wrong View ELEMENT, terminating...');
  error.mockRestore();
  expect(engine.isStopped()).toBe(true);
  expect(el.children).toHaveLength(0);
  const restart = ['first off', 'last off'];
  expect(steps).toEqual(['first on', 'once', 'last on', ...restart, 'first on', 'last on', ...restart]);
});

test('engines live side by side', async () => {
  const [one, other] = [startTestEngine(), startTestEngine()];
  const drawn = vi.fn(() => {});
  other.api.on('design-drawend', drawn);
  one.scale.setScale(3);
  one.stop();
  await new Promise<void>((resolve) => other.api.redraw(resolve));
  expect(other.scale.val).toBe(1);
  expect(drawn).toHaveBeenCalledTimes(1);
});
