import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { ExternalCodes, STOPPED } from '~/drawing-core/engine/ExternalCodes';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { CafmEngine } from '../engine/CafmEngine';
import { isSelectableObject } from '../objects/isSelectableObject';
import type { CafmHost, DrawingOperations } from './CafmHost';

type Failure = [code: number, message: string];

const IO_ERROR = 1;
const WAS_STOPPED: Failure = [STOPPED, ExternalCodes[STOPPED]!];

/** Hosts give the address of a drawing's folder, or of its manifest. */
const toFolder = (url: string) => url.replace(/.?manifest\.(xml|json).*$/is, '');

export function loadingOperations(
  { events, helpers, internal }: CafmHost,
  { api, bus, chunks, loader }: CafmEngine,
): Pick<DrawingOperations, 'LoadDrawing'> {
  /** The converter mixes the selectable objects with the rooms, under which they could not be tapped. */
  function putSelectableLast(figures: BasePartClass[]): void {
    const start = chunks.getPosStartObjects();
    const objects = figures.slice(start, chunks.getPosEndObjects() + 1);
    const others = objects.filter((figure) => !isSelectableObject(figure));
    for (const [index, figure] of others.concat(objects.filter(isSelectableObject)).entries()) {
      figures[start + index] = figure;
    }
  }

  return {
    LoadDrawing(url, layers, groups) {
      const loaded = new HoldOver();
      if (api.isStopped()) return loaded.reject(...WAS_STOPPED);
      let failure: Failure | undefined;

      loader.startLoad({
        url: toFolder(url),
        loadAllChunks: false,
        loadPublish: false,
        onManifestLoaded: (isFailed) => events.onDocumentLoadComplete(!isFailed),
        onPrepared(isFailed) {
          if (isFailed) {
            loaded.reject(...(failure ?? WAS_STOPPED));
            return events.OnError(IO_ERROR, 'Manifest load error. Input/output error.');
          }
          // The host may have asked for layers too early, which does not concern this load.
          failure = undefined;
          const wantedLayers = layers?.length ? layers : helpers.getManifestList('layers');
          const wantedGroups = groups?.length ? groups : helpers.getManifestList('groups');
          loader.loadLayersAndGroups(wantedLayers, wantedGroups).then(function () {
            if (this.isFail) loaded.reject(...(failure ?? WAS_STOPPED));
            else loaded.resolve();
          });
        },
        onBeforeSetFigures: putSelectableLast,
        onFiguresAdded() {
          const manifest = loader.getManifestData();
          internal.setDataToObjects(manifest?.objects);
          internal.setDataToLayerManager(manifest?.layers);
          internal.updateViewOfObjects(chunks.getObjectIdsNames(), chunks.getGroupsNames());
        },
        onDrawn: () => events.onDocumentRenderComplete(),
        onError(code, message) {
          // A drawing that lacks a picture is still of use.
          if (code !== loader.getCodes().NO_IMAGE) failure ??= [code, message];
        },
      });
      // Later, because a callback of the host that throws must not stop the engine from stopping.
      bus.one(EngineEvents.loader.stopped, () => queueMicrotask(() => loaded.reject(...WAS_STOPPED)));
      return loaded;
    },
  };
}
