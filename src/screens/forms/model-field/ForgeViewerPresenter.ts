import { makeLogger } from '~/kernel/base/makeLogger';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ForgeDocument } from '~/entities/forge-document/ForgeDocument';
import type { ForgeDocumentQuery } from '~/entities/forge-document/ForgeDocumentQuery';
import { ForgeEvents, type ForgeObject } from '~/vocabulary/events/plans/ForgeEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import {
  findForgeLibrary,
  type ForgeLibrary,
  type ForgeModelDocument,
  type ForgePosition,
  type ForgeViewer,
} from './ForgeLibrary';
import { ForgeViewerExtensions } from './ForgeViewerExtensions';

/** The fields that the viewer needs, in a copy: a token that has run out is replaced there. */
export type ForgeModel = Pick<ForgeDocument, 'id' | 'filename' | 'urn' | 'token'>;
export type OnChangeObjects = (objects: readonly ForgeObject[], position: ForgePosition) => unknown;

const TOKEN_LIFETIME_S = 3600;
const UNAUTHORIZED = 401;
const MOST_REFRESHES = 1;

const logger = makeLogger('forge-viewer');

function findView(document: ForgeModelDocument): unknown {
  const find = (role: '3d' | '2d') => document.getRoot().search({ type: 'geometry', role });
  return find('3d')[0] ?? find('2d')[0];
}

/** Shows one model in the vendor's viewer, and collects the objects that the user picks. */
export class ForgeViewerPresenter {
  private viewer?: ForgeViewer;
  private forgeObjects: readonly ForgeObject[] = [];
  private refreshes = 0;
  private release?: Release;
  private readonly starts = latestOnly();
  private readonly viewing;

  constructor(
    private readonly query: Pick<ForgeDocumentQuery, 'getToken'> = DomainContextProvider.queryByType(
      ObjectType.FORGE_DOCUMENT,
    ),
    library: ForgeLibrary = findForgeLibrary()!,
  ) {
    this.viewing = library.Viewing;
  }

  /** Resolves when the viewer has begun to load the model. Calls `onFailed` if there will be nothing to see. */
  async initialize(
    model: ForgeModel,
    container: HTMLElement,
    selectedObjects: readonly ForgeObject[],
    position: ForgePosition | null,
    onChangeObjects?: OnChangeObjects,
    onFailed?: () => unknown,
  ): Promise<void> {
    this.unmount();
    this.forgeObjects = selectedObjects;
    const isNewest = this.starts.next();
    await this.startLibrary(model);
    if (!isNewest()) return;

    const viewer = new this.viewing.GuiViewer3D(container, {
      extensions: [ForgeViewerExtensions.CUSTOM_TOOLBAR],
      loaderExtensions: { svf: 'Autodesk.MemoryLimited' },
    });
    if (viewer.start() > 0) {
      logger.error('Failed to create a Viewer: WebGL not supported.');
      onFailed?.();
      return;
    }
    this.viewer = viewer;
    viewer.addEventListener(this.viewing.GEOMETRY_LOADED_EVENT, () => {
      if (isNewest()) this.openModel(viewer, position, onChangeObjects);
    });
    const fail = () => isNewest() && onFailed?.();
    if (!model.urn) {
      fail();
      return;
    }

    const restart = () => this.initialize(model, container, this.forgeObjects, position, onChangeObjects, onFailed);
    this.viewing.Document.load(
      `urn:${model.urn}`,
      (document) => {
        if (!isNewest()) return;
        const view = findView(document);
        if (view) viewer.loadDocumentNode(document, view);
        else fail();
      },
      (code, message, status) => {
        logger.error('a model could not be loaded', code, message);
        if (status !== UNAUTHORIZED || this.refreshes >= MOST_REFRESHES || !isNewest()) return fail();
        void this.refreshToken(model).then((isRenewed) => {
          if (!isRenewed) fail();
          else if (isNewest()) void restart();
        });
      },
    );
  }

  /** Also ends a start that is under way. */
  unmount(): void {
    const { viewer } = this;
    this.starts.drop();
    if (!viewer) return;
    viewer.unloadExtension(ForgeViewerExtensions.CUSTOM_TOOLBAR);
    this.forgeObjects = [];
    viewer.finish();
    this.viewer = undefined;
    this.viewing.shutdown();
    this.release?.();
  }

  private startLibrary(model: ForgeModel): Promise<void> {
    return new Promise((resolve) =>
      this.viewing.Initializer(
        { env: 'AutodeskProduction', getAccessToken: (done) => done(model.token ?? '', TOKEN_LIFETIME_S) },
        resolve,
      ),
    );
  }

  /** Returns false after a failure. */
  private async refreshToken(model: ForgeModel): Promise<boolean> {
    this.refreshes++;
    try {
      model.token = await this.query.getToken(model.id);
      return true;
    } catch (failure) {
      logFailure('the token of a model could not be renewed', failure);
      return false;
    }
  }

  private openModel(viewer: ForgeViewer, position: ForgePosition | null, onChangeObjects?: OnChangeObjects): void {
    if (position) viewer.navigation.setView(position, viewer.navigation.getTarget());
    const releases = [
      onEvents(ForgeEvents.onShowObjects, (isShown) => this.highlight(viewer, isShown ? this.forgeObjects : [])),
      onEvents(ForgeEvents.onSelectObject, (picked) => {
        this.forgeObjects = [...this.forgeObjects, ...picked];
        this.highlight(viewer, this.forgeObjects);
        if (this.forgeObjects.length) onChangeObjects?.(this.forgeObjects, viewer.navigation.getPosition());
      }),
    ];
    this.release?.();
    this.release = () => releases.forEach((release) => release());
  }

  private highlight(viewer: ForgeViewer, objects: readonly ForgeObject[]): void {
    const [model] = viewer.impl.modelQueue().getModels();
    viewer.impl.selector?.setAggregateSelection([{ model, ids: objects.map(({ id }) => id) }]);
  }
}
