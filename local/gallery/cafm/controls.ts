/*
 * Describes, as data, the buttons that drive the viewer: groups of operations with functions that
 * build sample arguments. The arguments are built when a control is used, from the viewer as it is
 * then, so room ids, layers and marks are current ones, and ShowZoomPanel is given the opposite of
 * its present state. A result of args is the list of arguments, so an operation that takes a list
 * of ids as one argument needs that list wrapped in another array.
 */
import { CURSOR_TOOLS } from '~/cafm-viewer/host/CURSOR_TOOLS';
import type { HostOperations, ShapeRecord, ViewerElement } from '~/cafm-viewer/host/CafmHost';
import { hatches } from '~/cafm-viewer/themes/hatches';
import type { Words } from '../../sheets/layers';
import { t } from '../t';

export interface Control {
  /**
   * fenPoint is left out because it is not an operation to call: useViewer reads it as an object
   * and calls its stop.
   */
  operation: Exclude<keyof HostOperations, 'fenPoint'>;
  /** The name of the operation, if not given. */
  title?: string;
  /** What it is called with at first. The user can change that. */
  args?: (viewer: ViewerElement) => readonly unknown[];
}

/**
 * Encoding is needed because a raw # in the colours would start the URL's fragment and cut the
 * image short.
 */
const PIN = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="28" height="42"><path fill="#c62828" d="M14 42C4 26 0 21 0 14a14 14 0 0 1 28 0c0 7-4 12-14 28z"/><circle cx="14" cy="14" r="5" fill="#fff"/></svg>',
)}`;

const picture = { imageUrl: PIN, initWidth: 28, initHeight: 42 };
const styles = { fillStyle: 'rgb(255,0,0)', strokeStyle: 'rgb(255,0,0)', lineWidth: 2 };

const getRooms = (viewer: ViewerElement) => viewer.GetObjectsIds().filter((id) => id.startsWith('room'));
/**
 * Gives a function that fits Control.args. With rooms room1, room2 and room3, firstRooms(2) yields
 * [['room1', 'room2']]: one argument, the list of ids.
 */
const firstRooms = (count: number) => (viewer: ViewerElement) => [getRooms(viewer).slice(0, count)];

/** One mark of each kind, in a row over the rooms. */
function makeMarks(): ShapeRecord[] {
  const kinds = ['arrow', 'box', 'circle', 'cloud', 'cross', 'line', 'pen', 'polygon', 'text', 'image'];
  const records = kinds.map((kind, index) => {
    // Marks start 200 apart and are given 120 of width, which leaves gaps of 80: the arrow starts
    // at x 500, the circle at 900 and the image, at index 9, at 2300.
    const [x, y, w, h] = [500 + 200 * index, 900, 120, 90];
    const corner = { x, y };
    const ends = [corner, { x: x + w, y: y + h }];
    const record = { id: `mark-${kind}`, name: `anno-${kind}`, styles };
    // The first point is the middle of the 120 by 90 box; the second lies 45 to its right, half
    // the box's height.
    if (kind === 'circle')
      return {
        ...record,
        points: [
          { x: x + 60, y: y + 45 },
          { x: x + 105, y: y + 45 },
        ],
      };
    // The first corner is repeated at the end to close the outline, a triangle of three different
    // points.
    if (kind === 'polygon') return { ...record, points: [corner, { x: x + w, y }, ends[1], corner], angle: 0.3 };
    if (kind === 'text') {
      const font = { name: 'Arial', size: 40 };
      return { ...record, points: [corner], position: corner, font, text: t('Проверить', 'Check'), angle: 0.3 };
    }
    if (kind !== 'image') return { ...record, points: ends };
    // 56 by 84 is twice the pin's own 28 by 42, so its proportions are kept. The bounds repeat the
    // size given as w and h, so these must change together.
    const bounds = { 'left-top': corner, 'right-bottom': { x: x + 56, y: y + 84 } };
    return { ...record, points: [corner], imageUrl: PIN, w: 56, h: 84, bounds, angle: 0.3 };
  });
  // The kinds differ in their fields, so the cast stands in for a check: the compiler will not
  // report a field that is missing from one of them.
  return records as ShapeRecord[];
}

const makeLabel = (id: string, index: number) => ({
  ObjectID: id,
  Lines: [
    { Text: `${t('Помещение', 'Room')} ${index + 1}`, Font: 'Arial', Size: 24, Color: '#01579b' },
    { Text: t('видно вблизи', 'seen from near'), Font: 'Arial', Size: 16, Color: '#ff00ff', VisibleAt: 100 },
  ],
  Background: '#ffffff',
  BackOpacity: 80,
});

const hatchEach = (viewer: ViewerElement) => {
  const rooms = getRooms(viewer);
  // Pairs patterns and rooms by position, the first pattern with the first room. The themes are
  // not wrapped in an outer list, so each becomes an argument of its own.
  return hatches.map(({ name }, index) => ({
    pattern: name,
    foreground: '#01579b',
    background: '#e1f5fe',
    objects: [rooms[index]],
  }));
};

/**
 * The two shares add up to 100: 30 and 70.
 */
const bands = [
  { pattern: 'netSlant', foreground: '#2e7d32', background: '#e8f5e9', percentage: 30 },
  { foreground: '#ffb74d', percentage: 70 },
];

const batch = [{ method: 'ZoomExtents' }, { method: 'wait', args: [100] }, { method: 'ZoomIn', args: [20] }];

/**
 * One control for each key of CURSOR_TOOLS. They share the operation CursorMode, so the title is
 * what tells the buttons, and their React keys, apart.
 */
const modes = Object.keys(CURSOR_TOOLS).map((mode): Control => {
  const isPicture = mode === 'DrawImage';
  return { operation: 'CursorMode', title: mode, args: () => (isPicture ? [mode, picture] : [mode]) };
});

/** All operations of the viewer, with arguments that suit the sample's floors. */
export const controls: readonly (readonly [title: Words, controls: readonly Control[]])[] = [
  [['Инструмент', 'Tool'], modes],
  [
    ['Вид', 'View'],
    [
      { operation: 'ZoomIn', args: () => [20] },
      { operation: 'ZoomOut', args: () => [20] },
      { operation: 'ZoomExtents' },
      { operation: 'ZoomObjects', args: firstRooms(1) },
      { operation: 'ShowZoomPanel', args: (viewer) => [!viewer.ShowZoomPanel()] },
      { operation: 'resize', args: () => ['70%', '70%'] },
    ],
  ],
  [
    ['Выбор', 'Selection'],
    [
      { operation: 'SelectObjects', args: firstRooms(2) },
      { operation: 'SelectShapes' },
      { operation: 'GetSelected' },
      { operation: 'ClearSelection' },
    ],
  ],
  [
    ['Слои', 'Layers'],
    [
      { operation: 'GetLayers' },
      { operation: 'IsLoaded', args: (viewer) => viewer.GetLayers().slice(0, 1) },
      { operation: 'UnLoadLayers', args: (viewer) => viewer.GetLayers().slice(0, 1) },
      { operation: 'LoadLayers', args: (viewer) => viewer.GetLayers().slice(0, 1) },
      { operation: 'UnLoadAllLayers' },
      { operation: 'LoadAllLayers' },
    ],
  ],
  [
    ['Объекты', 'Objects'],
    [
      { operation: 'GetObjectsIds' },
      { operation: 'GetGroupsNames' },
      { operation: 'GetObjectsProperties', args: firstRooms(2) },
      { operation: 'UnLoadObjects', args: firstRooms(2) },
      { operation: 'LoadObjects', args: firstRooms(2) },
      { operation: 'UnLoadAllObjects' },
      { operation: 'LoadAllObjects' },
    ],
  ],
  [
    ['Заливка', 'Themes'],
    [
      { operation: 'ThemeObjects', args: hatchEach },
      {
        operation: 'ThemeObjectsProportional',
        args: (viewer) => [{ object: getRooms(viewer)[0], themes: bands }],
      },
      {
        operation: 'SetBackgroundColor',
        args: (viewer) => [{ color: '#ffcdd2', objects: getRooms(viewer).slice(0, 2) }],
      },
      { operation: 'ClearThemes', args: firstRooms(2) },
      { operation: 'ClearAllThemes' },
    ],
  ],
  [
    ['Подписи', 'Labels'],
    [
      { operation: 'UpdateLabels', args: (viewer) => getRooms(viewer).slice(0, 5).map(makeLabel) },
      { operation: 'ClearLabels', args: firstRooms(2) },
      { operation: 'ClearAllLabels' },
    ],
  ],
  [
    ['Пометки', 'Marks'],
    [
      { operation: 'AddShapes', args: makeMarks },
      { operation: 'GetAllShapes' },
      { operation: 'ClearShapes', args: (viewer) => [viewer.GetAllShapes().map(({ id }) => id)] },
      { operation: 'AddObjects', args: makeMarks },
      { operation: 'ClearObjects', args: (viewer) => [viewer.GetAllShapes().map(({ id }) => id)] },
    ],
  ],
  [
    ['Картинка', 'Picture'],
    [{ operation: 'PrintDrawing' }, { operation: 'SaveToPng' }, { operation: 'SendPng', args: () => [42, 7] }],
  ],
  [
    ['Пакет команд', 'Batch'],
    [
      { operation: 'ExecuteBatch', args: () => [JSON.stringify(batch)] },
      { operation: 'getCurrentBatchCommand' },
      { operation: 'wait', args: () => [500] },
    ],
  ],
];
