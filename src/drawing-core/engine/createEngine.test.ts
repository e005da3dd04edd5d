import { expect, test, vi } from 'vitest';
import { busEvent } from '~/vocabulary/eventTable';
import { startTestEngine } from '../testEngine.testing';
import { coreComponents } from './coreComponents';
import { createEngine } from './createEngine';
import type { Registry } from './createRegistry';
import { HostEvents } from './HostEvents';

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
  other.api.on(HostEvents.drawEnd, drawn);
  one.scale.setScale(3);
  one.stop();
  await new Promise<void>((resolve) => other.api.redraw(resolve));
  expect(other.scale.val).toBe(1);
  expect(drawn).toHaveBeenCalledTimes(1);
});

test('an engine that never ran, or has stopped, may be stopped; what hosts bind follows its runs', () => {
  const engine = createEngine({ logPrefix: ':test:#', components: coreComponents, parts: {}, sheetPath: () => '/' });
  const steps: string[] = [];
  const note = (step: string) => () => void steps.push(step);
  engine.utils.bindStartStop(note('on'), note('off'));
  engine.utils.bindStartStop(note('once'));
  engine.api.on(HostEvents.stop, note('stop'));
  const el = document.createElement('div');
  engine.api.stop().start({ el }).start({ el }).stop().stop();
  expect(steps.join(' ')).toBe('stop on once stop off on stop off stop');
});

test('the options are completed between two events, and forgotten at the stop', () => {
  const engine = startTestEngine({ usePriorityHover: true });
  const { config, configBlocks, dom } = engine;
  const seen: unknown[] = [];
  configBlocks.onBeforeProcess((options) => void (options.hoverColor = [1, 2, 3] as never));
  configBlocks.onAfterProcess(({ hoverColor }) => void seen.push(hoverColor));
  engine.start({ el: dom.getBaseElement(), lineRatio: 0, indicators: { drawing: 'head' } });
  expect(seen).toEqual(['rgb(1,2,3)']);
  expect(config).toMatchObject({
    lineRatio: 1,
    usePriorityHover: false,
    tools: {},
    indicators: { drawing: document.head },
  });
  engine.stop();
  expect(config).toEqual({});
  document.head.removeAttribute('style');
});

test('what is taken keeps its first owner: names of the registry, of operations and of events', () => {
  const { api, bus, operations, published } = startTestEngine();
  const logs = [vi.spyOn(console, 'error'), vi.spyOn(console, 'info')].map((log) => log.mockImplementation(() => {}));
  const inner = api('group', {}) as Registry;
  expect([api('group', 1), api('group'), inner('group', undefined, { silent: true })]).toEqual([
    undefined,
    inner,
    undefined,
  ]);

  operations.register({ zoom: () => 'mine', greet: () => 'hello' });
  expect([api.zoom(), (Reflect.get(api, 'greet') as () => string)()]).toEqual([100, 'hello']);

  const heard = vi.fn(() => {});
  const [own, ...names] = ['own#event', 'first', 'second'].map((name) => busEvent<[value: number]>(name));
  api.on(names, heard);
  for (const name of names) published.register(own, name);
  bus.trig(own, 7);
  expect(heard.mock.calls).toEqual([[7, null, null]]);
  expect(logs.map((log) => log.mock.calls.length)).toEqual([2, 1]);
  for (const log of logs) log.mockRestore();
});

test('a main logger silences the others, and the switch leaves only warnings and errors', () => {
  const { log, utils } = startTestEngine();
  const printed: string[] = [];
  const outputs = (['log', 'error'] as const).map((kind) =>
    vi
      .spyOn(console, kind)
      .mockImplementation((head: string, text: string) => printed.push(`${head.split(' ')[0]} ${text}`)),
  );
  const [one, other] = [log('one'), log('other')];
  other.log('before');
  one.setAsMain(true);
  other.error('silenced');
  utils.enable = false;
  one.log('switched off');
  one.error('after');
  for (const output of outputs) output.mockRestore();
  expect(printed).toEqual([':test:#other before', ':test:#one after']);
});
