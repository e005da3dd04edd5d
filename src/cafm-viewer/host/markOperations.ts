import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { STOPPED } from '~/drawing-core/engine/ExternalCodes';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';
import type { ImageMark } from '../marks/ImageChunkClass';
import type { CafmHost, Listed, ObjectOperations, ShapeOperations, ShapeRecord } from './CafmHost';
import { whenDrawn } from './whenDrawn';

const NO_PICTURE = 53;

type PictureRecord = ShapeRecord & ImageMark;

const hasPicture = (record: ShapeRecord): record is PictureRecord =>
  record.name === 'anno-image' && Boolean((record as ImageMark).imageUrl);

/** Scripts can store anything as a mark. One that the engine fails to draw would keep the following ones away. */
function isDrawable(record: ShapeRecord | null | undefined): boolean {
  const { name, points } = (record ?? {}) as { name?: string; points?: unknown };
  if (points === undefined) return Boolean(record) && name !== 'anno-image';
  if (!Array.isArray(points) || !points.length) return false;
  return points.every((point) => Number.isFinite(Number(point?.x) + Number(point?.y)));
}

/** Adds and removes marks. Those with a picture are added once it is loaded. */
export function markOperations(
  { events, helpers }: CafmHost,
  engine: CafmEngine,
): ShapeOperations & Pick<ObjectOperations, 'AddObjects' | 'ClearObjects'> {
  const { api, bus } = engine;
  /** The marks whose pictures are still loading. */
  const waiting = new Set<ShapeRecord>();
  const unfinished = new Set<HoldOver>();

  // A load replaces all figures: a mark that came later would be on the wrong drawing.
  bus.on([EngineEvents.loader.started, EngineEvents.system.stop], () => {
    waiting.clear();
    for (const added of unfinished) queueMicrotask(() => added.reject(STOPPED));
    unfinished.clear();
  });

  /** Copies the record, because the engine writes into it. */
  const add = (record: ShapeRecord, image?: HTMLImageElement) => api.addElement({ ...record }, { image });

  const load = (address: string) =>
    new Promise<HTMLImageElement | undefined>((resolve) => {
      engine.pictures!.load(address, (isFailed, { img }) => resolve(isFailed ? undefined : img));
    });

  async function addWithPicture(record: PictureRecord): Promise<void> {
    if (!waiting.has(record)) return;
    const image = await load(record.imageUrl);
    if (!waiting.delete(record)) return;
    if (image) add(record, image);
    else events.OnError(NO_PICTURE, "Couldn't load image for image-annotation");
  }

  /** Adds what can be added at once, and returns the others. */
  function addPlain(given: Listed<ShapeRecord>): PictureRecord[] {
    const records = helpers.convertToArray(given).filter(isDrawable);
    const others = records.filter(hasPicture);
    for (const record of others) waiting.add(record);
    for (const record of records) if (!hasPicture(record)) add(record);
    return others;
  }

  function remove(ids: readonly string[]): HoldOver {
    for (const record of waiting) if (ids.includes(record.id!)) waiting.delete(record);
    api.removeElement(ids);
    return whenDrawn(engine);
  }

  return {
    AddShapes(...given) {
      const added = new HoldOver();
      if (api.isStopped()) return added.resolve();
      const others = addPlain(given);
      const addOthers = async () => {
        for (const record of others) await addWithPicture(record);
      };
      unfinished.add(added);
      // The caller hears of the end even if a handler of the host has thrown.
      void addOthers().finally(() => {
        if (unfinished.delete(added)) whenDrawn(engine, added);
      });
      return added;
    },

    ClearShapes: (...ids) => remove(helpers.convertToArray(ids)),

    GetAllShapes: () => api.getAllAnnotationElements().map((mark) => mark.getStruct()),

    SelectShapes: (ids) => api.selectElements(ids ?? api.getAllAnnotationElements()),

    AddObjects(...given) {
      if (api.isStopped()) return new HoldOver().resolve();
      for (const record of addPlain(given)) void addWithPicture(record);
      return whenDrawn(engine);
    },

    ClearObjects: (...ids) => remove(helpers.convertToArray(ids)),
  };
}
