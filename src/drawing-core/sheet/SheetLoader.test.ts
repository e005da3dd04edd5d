import { expect, test, vi } from 'vitest';
import type { Engine } from '../engine/Engine';
import type { SheetLoadOptions } from './SheetLoader';
import { startSheetEngine, type TestFiles } from './testSheet.testing';

/** The pictures of a sheet are really loaded, and the tests' server has "/mark.svg". */
const FOLDER = '';

const line = (id: string, x = 100) => ({
  id,
  components: [
    { type: 'MOVE_TO', point: { x: 0, y: 0 } },
    { type: 'LINE_TO', point: { x, y: 100 } },
  ],
  parameters: { color: 0 },
});
const picture = (id: string, path: string) => ({
  id,
  'image-url': path,
  bounds: { 'left-top': { x: 0, y: 0 }, 'right-bottom': { x: 50, y: 50 } },
});
const layer = (layerName: string, ...figures: unknown[]) => ({ layerName, figures });

/** Chunks whose names begin with "drawing" hold drawings. */
function folder(chunks: TestFiles, manifest: object = {}, url = FOLDER): TestFiles {
  const names = Object.keys(chunks);
  const html5 = {
    'drawing-chunks': names.filter((name) => name.startsWith('drawing')),
    'object-chunks': names.filter((name) => !name.startsWith('drawing')),
  };
  return {
    [`${url}/manifest.json`]: { formats: { html5 }, ...manifest },
    ...Object.fromEntries(names.map((name) => [`${url}/html5/${name}`, chunks[name]])),
  };
}

const until = (check: () => void) => vi.waitFor(check);

function later() {
  let answer!: (content: unknown) => void;
  return Object.assign(new Promise((resolve) => (answer = resolve)), { answer });
}

/** Loads a sheet as hosts do, and records the calls of their callbacks. */
function open({ loader }: Engine, options: Partial<SheetLoadOptions> = {}, ...wanted: string[][]) {
  const told: unknown[] = [];
  const percents: number[] = [];
  loader.startLoad({
    url: FOLDER,
    loadPublish: false,
    loadAllChunks: !wanted.length,
    onPrepared: (error) => error || loader.loadLayersAndGroups(...wanted),
    onProgress: (percent) => percents.push(percent),
    onError: (code) => told.push(code),
    onDrawn: () => told.push('drawn'),
    ...options,
  });
  return {
    told,
    percents,
    hasTold: (...expected: unknown[]) => until(() => expect(told).toEqual(expected)),
  };
}

const idsOf = ({ elements }: Engine) => elements.getElements().map((part) => part.getId());
const pause = () => new Promise((resolve) => setTimeout(resolve, 50));

test.each([
  [true, ['room', 'a', 'logo', 'b', 'c'], [0, 0]],
  [false, ['a', 'logo', 'b', 'c', 'room'], [4, 4]],
])(
  'figures follow the order of the manifest, not that of their arrival; objects first: %s',
  async (isFirst, ids, range) => {
    const first = later();
    const { engine } = startSheetEngine(
      folder({
        'drawing-0': first,
        'drawing-1': [layer('Doors', line('c'))],
        objects: [line('room'), { id: 'no outline' }],
      }),
    );
    const { hasTold, percents } = open(engine, { loadObjectChunkFirst: isFirst });
    await until(() => expect(percents.at(-1)).toBe(50));
    first.answer([layer('Walls', line('a'), picture('logo', '/mark.svg'), line('b'))]);
    await hasTold('drawn');

    expect(idsOf(engine)).toEqual(ids);
    expect([engine.api.getPosStartObjects(), engine.api.getPosEndObjects()]).toEqual(range);
    expect([engine.api.reindexPosition(), engine.api.zoom()]).toEqual([5, 300]);
    expect(percents).toEqual(percents.toSorted((a, b) => a - b));
    expect(percents).toEqual(expect.arrayContaining([10, 70, 100]));
  },
);

test.each<[string, string[][], string[]]>([
  ['a layer brings all of its chunk', [['Doors']], ['door', 'window']],
  ['an unknown layer brings nothing', [['Roof']], []],
  ['a chunk found twice comes once', [[], ['Rooms'], ['hall', 'pump']], ['hall', 'pump']],
])('%s', async (_, wanted, ids) => {
  const chunks = {
    'drawing-0': [layer('Walls', line('wall'))],
    'drawing-1': [layer('Doors', line('door')), layer('Windows', line('window'))],
    rooms: [line('hall')],
    things: [line('pump')],
  };
  const { engine, asked } = startSheetEngine(
    folder(chunks, {
      layers: { x: { name: 'Walls', index: 3 }, y: { name: 'Doors', index: 4 }, z: { name: 'Windows', index: 5 } },
      groups: [{ name: 'Rooms', index: 0 }],
      objects: ['hall', 'pump'].map((id, index) => ({ id, index })),
      'drawing-chunks-to-layers-map': { 'drawing-0': [3], 'drawing-1': [4, 5] },
      'object-chunks-to-groups': { rooms: [0] },
      'object-chunks-to-objects-map': { rooms: [0], things: [1] },
    }),
  );
  await open(engine, {}, ...wanted).hasTold('drawn');
  expect(idsOf(engine)).toEqual(ids);
  expect(engine.elements.getElements().every((part) => part.canDraw())).toBe(true);
  expect(new Set(asked).size).toBe(asked.length);
});

test('five files are asked for at a time', async () => {
  const answers = Array.from({ length: 7 }, later);
  const { engine, asked } = startSheetEngine(
    folder(Object.fromEntries(answers.map((answer, slot) => [`drawing-${slot}`, answer]))),
  );
  open(engine);
  await until(() => expect(asked).toHaveLength(1 + 5));
  answers[3]!.answer([]);
  await until(() => expect(asked).toHaveLength(1 + 6));
});

test('what is broken in a chunk is logged and left out, and the sheet opens', async () => {
  const broken = [
    { components: [{ type: 'LINE_TO' }] },
    { components: [{ type: 'CURVE_TO', points: [{ x: 9999, y: 0 }] }], parameters: { color: 0 } },
    { font: { name: 'Arial', size: 10 } },
    { text: 'no size', position: { x: 0, y: 0 }, font: { name: 'Arial' } },
    { shape: 'unknown' },
  ];
  const empty = { id: 'empty', text: '', position: { x: 50, y: 50 }, font: { name: 'Arial', size: 1 } };
  const figures = [...broken, null, 'text', empty, picture('missing', '/missing.png'), line('wall')];
  const { engine, errors } = startSheetEngine(
    folder({ 'drawing-0': [null, 7, { figures: 1 }, layer('Walls', ...figures)] }, { layers: [null], groups: null }),
  );
  await open(engine, { loadPublish: true, onPrepared: () => engine.loader.loadLayersAndGroups() }).hasTold(
    51,
    53,
    'drawn',
  );
  expect(idsOf(engine)).toEqual(['empty', 'missing', 'wall']);
  expect(engine.api.zoom()).toBe(300);
  expect(errors().filter((text) => /broken|undefined part/.test(text))).toHaveLength(broken.length);
});

test.each<[string, TestFiles, number[]]>([
  ['without a manifest', {}, [50]],
  ['of another format', { '/manifest.json': { formats: { svg: {} } } }, [50]],
  ['of which no chunk comes', folder({ 'drawing-0': undefined, 'drawing-1': '<html>' }), [52, 52, 103]],
])('a sheet %s does not open', async (_, files, codes) => {
  const { engine } = startSheetEngine({ ...files, ...folder({ 'drawing-0': [] }, {}, '/before') });
  await open(engine, { url: '/before' }).hasTold('drawn');
  const { told, hasTold } = open(engine);
  await hasTold(...codes);
  await pause();
  expect(told).toEqual(codes);
});

test.each([
  ['is missing', undefined],
  ['is a page', '<html>'],
  ['is a message', { error: 'busy' }],
])('a chunk that %s is told and left out; those after it are still awaited', async (_, answer) => {
  const last = later();
  const { engine, errors } = startSheetEngine(
    folder({ 'drawing-0': [layer('Walls', line('a'))], 'drawing-1': answer, 'drawing-2': last }),
  );
  const { hasTold } = open(engine);
  await hasTold(52);
  last.answer([layer('Doors', line('c'))]);
  await hasTold(52, 'drawn');
  expect(idsOf(engine)).toEqual(['a', 'c']);
  expect(errors()).toContain('52 chunk "drawing-1" is not exist');
});

test('an engine that stops at a missing chunk shows what it has by then', async () => {
  const { engine } = startSheetEngine(
    folder({ 'drawing-0': [layer('Walls', line('a'))], 'drawing-1': undefined, 'drawing-2': later() }),
    { stopsAtMissingChunk: true, parallelRequests: 1 },
  );
  await open(engine).hasTold(52, 'drawn');
  expect(idsOf(engine)).toEqual(['a']);
});

test.each<[string, TestFiles, (engine: Engine) => void, number | undefined]>([
  [
    'a whole sheet',
    folder({ 'drawing-0': [layer('Walls', line('a'), picture('no', '/no.png'))] }),
    () => {},
    undefined,
  ],
  ['a sheet without a chunk', folder({ 'drawing-0': [layer('Walls')], 'drawing-1': undefined }), () => {}, 52],
  ['a sheet that is left', folder({ 'drawing-0': later() }), ({ loader }) => loader.stopLoad(), 54],
  ['an engine that is stopped', folder({ 'drawing-0': later() }), (engine) => engine.stop(), 54],
])('each load settles once, when its figures are drawn: %s', async (_, files, meanwhile, code) => {
  const { engine } = startSheetEngine(files);
  await new Promise((onPrepared) => open(engine, { onPrepared }));
  const results: unknown[] = [];
  for (let time = 0; time < 2; time++) {
    engine.loader.loadLayersAndGroups().then(function ([failure]) {
      results.push([this.isFail, failure, engine.api.isDrawing()]);
    });
  }
  meanwhile(engine);
  await until(() => expect(results).toHaveLength(2));
  expect(results).toEqual([0, 1].map(() => [code !== undefined, code, false]));
});

test('of ten sheets that are opened in haste only the last is heard of, and measures the view', async () => {
  const many = (sheet: number) =>
    Array.from({ length: 3000 }, (_, index) => line(`${sheet} ${index}`, 5000 - 500 * sheet));
  const sheets = Array.from({ length: 10 }, (_, sheet) => sheet);
  const { engine } = startSheetEngine(
    Object.assign(
      {},
      ...sheets.map((sheet) => folder({ 'drawing-0': [layer('Walls', ...many(sheet))] }, {}, `/${sheet}`)),
    ),
  );
  const loads: ReturnType<typeof open>[] = [];
  const countHeard = ({ told, percents }: (typeof loads)[number]) => told.length + percents.length;
  const heardWhenLeft: number[] = [];
  for (const sheet of sheets) {
    if (sheet) heardWhenLeft.push(countHeard(loads.at(-1)!));
    loads.push(open(engine, { url: `/${sheet}` }));
    await new Promise((resolve) => setTimeout(resolve, 3 * sheet));
  }
  await loads.pop()!.hasTold('drawn');
  expect(loads.map(countHeard)).toEqual(heardWhenLeft);
  expect(idsOf(engine)).toEqual(many(9).map(({ id }) => id));
  expect(engine.canvas.getModelWidth()).toBe(500);

  engine.stop();
  expect(idsOf(engine)).toEqual([]);
});

test.each(['onBeforeSetFigures', 'onFiguresAdded'])(
  'a host that fails in %s leaves the engine drawing',
  async (name) => {
    const { engine } = startSheetEngine(folder({}));
    const fail = () => {
      throw new Error('the host is broken');
    };
    await new Promise((onPrepared) => open(engine, { onPrepared, [name]: fail }));
    expect(() => engine.loader.loadLayersAndGroups()).toThrow('the host is broken');
    engine.api.redraw();
    expect(engine.api.isDrawing()).toBe(true);
  },
);

test('a load for the device alone reads every file and makes no figure', async () => {
  const { engine, asked } = startSheetEngine(
    folder({ 'drawing-0': [layer('Walls', line('a'))], objects: [line('room')] }),
  );
  const onFiguresAdded = vi.fn();
  open(engine, { canCreateElements: false, drawAfterAddFigures: false, onFiguresAdded });
  await until(() => expect(onFiguresAdded).toHaveBeenCalled());
  expect([asked.length, idsOf(engine), engine.api.isDrawing()]).toEqual([3, [], false]);
});

test('what was missing takes its place later, below all that was added meanwhile, and the view stays', async () => {
  const files = folder({ 'drawing-0': undefined, 'drawing-1': [layer('Walls', line('b'))] });
  const { engine, asked } = startSheetEngine(files);
  const { api, loader } = engine;
  await open(engine).hasTold(52, 'drawn');
  api.addElement({ ...line('mark'), name: 'figure' });
  api.zoom(70);
  await loader.loadMissing();
  expect(idsOf(engine)).toEqual(['b', 'mark']);

  files['/html5/drawing-0'] = [layer('Walls', line('a', 900))];
  const askedBefore = asked.length;
  await loader.loadMissing();
  expect([idsOf(engine), api.zoom(), api.reindexPosition()]).toEqual([['a', 'b', 'mark'], 70, 2]);
  expect(api.getElementById('mark')).toBe(engine.elements.getElements()[2]);
  await loader.loadMissing();
  expect(asked.slice(askedBefore)).toEqual(['/html5/drawing-0']);
});
