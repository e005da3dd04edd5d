/*
 * Plays short scripts of clicks, calls and drags on a test engine, and checks which tool events
 * are raised, which buttons end up active and which scenario is current. `play` starts an engine
 * with the tools of `addTools`, subscribes to the events, runs the steps in order and returns what
 * it heard. Other tests go on with the returned engine to check dragging the plan, the width list,
 * the keyboard and the route that an open list covers.
 */
import { expect, test } from 'vitest';
import { Route } from '~/page-framework/router/Route';
import { addShapeTools } from '../annotations/addShapeTools';
import type { Engine } from '../engine/Engine';
import type { StartOptions } from '../engine/EngineConfig';
import { EngineEvents } from '../engine/EngineEvents';
import { startTestEngine } from '../testEngine.testing';
import { testHand } from '../testHand.testing';
import { addCommonTools } from './addCommonTools';
import { BaseItemToolClass } from './BaseItemToolClass';
import { BaseToolGroupClass } from './BaseToolGroupClass';

/**
 * It is not disabled, so a request gets past the registry's `isEnable` check and reaches its
 * `refuse` branch.
 */
class RefusingTool extends BaseItemToolClass {
  override canUseTool(): boolean {
    return false;
  }
}

function addTools(engine: Engine): void {
  addCommonTools(engine);
  addShapeTools(engine);
  // The group comes before its children, because a button looks for its group at registration and
  // would otherwise be put straight into its place. The default child may come later, as it is
  // looked up by name on selection.
  engine.tools.create(BaseToolGroupClass, { name: 'tasks', childDefaulTool: 'pin' });
  engine.tools.create(BaseItemToolClass, { name: 'pin', group: 'tasks', mode: 'edit' });
  engine.tools.create(RefusingTool, { name: 'clone', group: 'tasks', mode: 'edit' });
}

const SIGNS = { select: '+', deselect: '-', notSelected: '!' };

/** A step clicks a tool's button or a selector; "call" asks by name, as a host does. */
function play(script: string, options: Partial<StartOptions> = {}) {
  const engine = startTestEngine({ height: 400, tools: { defaultTool: 'move' }, profile: { addTools }, ...options });
  const hand = testHand(engine);
  const heard: string[] = [];
  // The engine has already selected its default tool by now, so that first selection is not in
  // `heard`.
  for (const [event, sign] of Object.entries(SIGNS)) {
    engine.bus.on(EngineEvents.tools[event as keyof typeof SIGNS], (name: string) => void heard.push(sign + name));
  }
  // An empty script splits into one empty string. Without the filter that would count as a step
  // and click a button with no name.
  for (const step of script.split(', ').filter(Boolean)) {
    const [what, name] = step.split(' ') as [string, string];
    if (what === 'call') engine.api.selectTool(name);
    else if (what === 'disable') engine.tools.getTool(name)!.disable();
    else if (what === 'hide') engine.tools.getTool(name)!.visible(false);
    else if (what === 'reset') engine.api.setDefaultState();
    else if (what === 'sheet') hand.drag([350, 350]);
    else if (what === 'pan-to') hand.drag([350, 350], hand.find(`[data-toolname="${name}"]`));
    else hand.click(what.startsWith('[') ? what : `[data-toolname="${what}"]`);
  }
  const namesOf = (selector: string) =>
    [...engine.dom.getBaseElement().querySelectorAll<HTMLElement>(selector)].map(({ dataset }) => dataset.toolname);
  // The names come in document order, so a group precedes the child in its list, as in 'tasks
  // pin'.
  return { engine, namesOf, heard: heard.join(' '), active: namesOf('.active').join(' ') };
}

// The columns are the title, the script, the events heard, the active buttons and the scenario at
// the end. Replacing one tool by another raises no `deselect`, and neither does dropping a group:
// 'select, anno, sheet' is therefore heard as '+select +anno +select', without '-anno'.
test.each([
  ['the current primary tool comes back at once', 'move', '-move +move', 'move', 'view'],
  ['a group opens its list', 'select, anno', '+select +anno', 'anno', 'view'],
  ['a click on the sheet closes the list', 'select, anno, sheet', '+select +anno +select', 'select', 'select'],
  ['a child is chosen from the list', 'anno, anno-box', '+anno +anno-box', 'anno anno-box', 'edit'],
  [
    'a group stands for its chosen child',
    'call anno-box, move, anno',
    '+anno-box +move +anno-box',
    'anno anno-box',
    'edit',
  ],
  ['but not for a hidden one', 'call anno-box, move, hide anno-box, anno', '+anno-box +move +anno', 'anno', 'view'],
  ['nor for a disabled one', 'disable pin, tasks', '+tasks', 'tasks', 'view'],
  ['from its own child it opens the list', 'call anno-box, anno', '+anno-box +anno', 'anno', 'view'],
  [
    'a list returns to the last primary tool',
    'select, scaleTool, [data-scale="50"]',
    '+select +scaleTool -scaleTool +select',
    'select',
    'select',
  ],
  ['a refusing child gives way to the default one', 'call clone', '+pin !clone', 'tasks pin', 'edit'],
  ['a disabled tool cannot be chosen', 'disable select, select', '', 'move', 'view'],
  ['nor is it returned to', 'select, disable select, select', '+select -select +move', 'move', 'view'],
  ['the host brings the default back', 'call anno-box, reset', '+anno-box -anno-box +move', 'move', 'view'],
  ['a pan that ends over a button is no click', 'pan-to select', '', 'move', 'view'],
])('%s', (_, script, heard, active, mode) => {
  const played = play(script);
  expect([played.heard, played.active, played.engine.scenario.getCurrentScenario()]).toEqual([heard, active, mode]);
});

// The default tool stands in here instead of the group's default child. It is activated before the
// refusal is announced, hence '+select !clone', and 'pin' is replaced without a '-pin'.
test('with returnToDefault a refusal leads to the default tool', () => {
  const played = play('call pin, call clone', { tools: { defaultTool: 'select', returnToDefault: true } });
  expect(played).toMatchObject({ heard: '+pin +select !clone', active: 'select' });
});

test('without a default tool no button is active, and the plan can be moved', () => {
  // These options replace the `defaultTool` that `play` sets, so the registry falls back to
  // 'base', which has no button. The drag from (200, 200) to (230, 210) gives the offset of 30 and
  // 10.
  const { engine, active } = play('', { tools: {} });
  testHand(engine).drag([200, 200], [230, 210]);
  expect([active, engine.api.offset()]).toEqual(['', { x: 30, y: 10 }]);
});

// 'scaleTool' is not registered as primary, so `showExtTools` leaves the extra tools as they were.
// 'select' is primary and names none, so selecting it hides them.
test.each([
  ['call anno-box', ['size-tool']],
  ['call anno-box, scaleTool', ['size-tool']],
  ['call anno-box, select', []],
])('after "%s" the extra tools are %j', (script, shown) => {
  expect(play(script).namesOf('.toolbox-sub-container > [style*="inline-block"]')).toEqual(shown);
});

test('a width that is not in the list stays, unmarked, until one is chosen', () => {
  const { engine, namesOf } = play('call anno-box', { globalStyles: { lineWidth: 3 } });
  const hand = testHand(engine);
  expect([engine.styles.globals.lineWidth, namesOf('.tool-el[class*="tool-size-item"]')]).toEqual([3, []]);
  hand.click('.tool-el-size-tool');
  hand.click('[data-pos="0"]');
  expect([engine.styles.globals.lineWidth, namesOf('.tool-el.tool-size-item-0')]).toEqual([0.5, ['size-tool']]);
});

test('the keyboard reaches the lists, which tell whether they are open', () => {
  const { engine } = play('');
  const find = (selector: string) => engine.dom.getBaseElement().querySelector(selector)!;
  // The event has to bubble, because the toolbox listens for keys on its base element and not on
  // the buttons.
  const press = (selector: string) =>
    find(selector).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  for (const [tool, item] of [
    ['.tool-el-scaleTool', '[data-scale="200"]'],
    ['.tool-group-anno', '[data-toolname="anno-box"]'],
  ]) {
    const opener = `${tool} > [role=button][tabindex="0"]`;
    press(opener);
    expect(find(opener).ariaExpanded).toBe('true');
    press(item!);
    expect(find(opener).ariaExpanded).toBe('false');
  }
  // Proves that the keys chose something and did not merely close the lists: the zoom comes from
  // the first round, the tool from the second.
  expect([engine.api.zoom(), engine.tools.getCurrentTool()?.name()]).toEqual([200, 'anno-box']);
});

test.each(['anno', 'scaleTool'])('a step back closes the list of "%s", and none is awaited after the plan', (tool) => {
  const { engine } = play(`select, ${tool}`);
  // The step back must close the list and also bring back 'select', the last primary tool.
  expect([Route.closeTopmost(), Route.isCovered()]).toEqual([true, false]);
  expect(engine.tools.getCurrentTool()?.name()).toBe('select');
  testHand(engine).click(`[data-toolname="${tool}"]`);
  expect(Route.isCovered()).toBe(true);
  // Stopped with the list open on purpose: `Route` is not part of the engine, so a cover left
  // behind would outlast it.
  engine.stop();
  expect(Route.isCovered()).toBe(false);
});
