import { afterEach, expect, test, vi } from 'vitest';
import { answerPrompt } from '~/drawing-core/editor/answerPrompt';
import type { PromptRequest } from '~/drawing-core/editor/FenpointPromptEventSender';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import type { TextFigureData } from '~/drawing-core/parts/FigureData';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import { planProfile } from '../planProfile';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function start(pointerType: string) {
  const engine = startTestEngine({ profile: planProfile });
  engine.api.selectTool('anno-text');
  const figures = () => engine.api.elements().map((part) => part.data() as TextFigureData);
  const written = () => figures().map(({ text, position }) => `${text} ${position.x}`);
  return { engine, figures, written, hand: testHand(engine, { pointerType }) };
}

const type = (text: string) => ((document.activeElement as HTMLInputElement).value = text);
const pressEnter = () => document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));

test('whatever ends the typing keeps the text, once; an empty one makes nothing', () => {
  const { engine, written, hand } = start('mouse');
  const endings = {
    enter: pressEnter,
    blur: () => (document.activeElement as HTMLElement).blur(),
    press: () => hand.drag([300, 250]),
    tool: () => engine.api.selectTool('move'),
  };
  hand.drag([100, 200]);
  pressEnter();
  for (const [index, [name, end]] of Object.entries(endings).entries()) {
    hand.drag([100 + index, 100]);
    type(name);
    end();
  }
  expect(written()).toEqual(['enter 100', 'blur 101', 'press 102', 'tool 103']);
  expect(document.querySelector('.fenpoint-text-anno-helper')).toBeNull();
});

test('written texts hide with the annotations, and those of the sheet do not', () => {
  const { engine, figures, hand } = start('mouse');
  hand.drag([100, 100]);
  type('note');
  pressEnter();
  const ofSheet = engine.parts.make('text', { ...figures()[0], id: '' }, { layerGroup: 'drawings', layerName: 'A' })!;
  engine.elements.add(ofSheet);
  engine.layers.hide('annotation');
  expect(engine.api.elements().map((part) => part.canDraw())).toEqual([false, true]);
});

test('a host answers for a finger: the text is cut, and as large on the screen as it was shown', async () => {
  const { engine, figures, hand } = start('touch');
  engine.api.zoom(50);
  const asked = new Promise<PromptRequest>((resolve) => {
    engine.api.on(HostEvents.textPrompt, (request) => {
      engine.api.trig(request.catchEv);
      resolve(request);
    });
  });
  hand.drag([100, 100], [250, 150]);
  const request = await asked;
  expect(engine.offset.resize).toBe(false);
  request.apply(true, { text: 'x'.repeat(1200) });
  expect(engine.offset.resize).toBe(true);
  expect(figures()).toMatchObject([
    {
      text: 'x'.repeat(1000),
      position: { x: 300, y: 150 },
      font: { name: 'Arial', size: 28, color: 'rgb(255, 0, 0)' },
    },
  ]);
});

test.each([
  ['typed', ['typed 100']],
  [null, []],
])('without a host the browser asks: the answer %j gives %j', (answer, texts) => {
  const { written, hand } = start('touch');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const prompt = vi.spyOn(window, 'prompt').mockReturnValue(answer);
  hand.drag([100, 100]);
  vi.advanceTimersByTime(700);
  expect(prompt).toHaveBeenCalledExactlyOnceWith('Enter title: ', '');
  expect(written()).toEqual(texts);
});

test.each(['the browser', 'a host'])(
  'a text that %s has answered is kept when the user goes on before the keyboard has gone',
  (by) => {
    const { engine, written, hand } = start('touch');
    const answers = ['press', 'tool'];
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    vi.spyOn(window, 'prompt').mockImplementation(() => answers.shift()!);
    if (by === 'a host') {
      engine.api.on(HostEvents.textPrompt, (request) => {
        engine.api.trig(request.catchEv);
        answerPrompt(request, answers.shift()!);
      });
    }
    for (const x of [100, 200]) {
      hand.drag([x, 100]);
      vi.advanceTimersByTime(100);
    }
    engine.api.selectTool('move');
    vi.advanceTimersByTime(700);
    expect([written(), engine.offset.resize]).toEqual([['press 100', 'tool 200'], true]);
  },
);

test('a question that is open at a stop does not keep the next sheet from following its size', () => {
  const { engine, hand } = start('touch');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  engine.api.on(HostEvents.textPrompt, ({ catchEv }) => void engine.api.trig(catchEv));
  hand.drag([100, 100]);
  vi.advanceTimersByTime(100);
  engine.start({ el: engine.dom.getBaseElement() });
  expect(engine.offset.resize).toBe(true);
});

test('a late answer does not end the drawing of another tool', () => {
  const { engine, hand } = start('touch');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.spyOn(window, 'prompt').mockReturnValue('late');
  hand.drag([100, 100]);
  engine.api.selectTool('anno-line');
  hand.press([100, 200]);
  hand.move([150, 200]);
  vi.advanceTimersByTime(700);
  expect(engine.api.elements()).toEqual([]);
});
