import type {
  ForgeExtension,
  ForgeExtensionClass,
  ForgeLibrary,
  ForgeViewer,
} from '~/screens/forms/model-field/ForgeLibrary';
import type { SampleModel } from './ModelBox.ts';
import { BUTTON_STATE, SampleButton, SampleControlGroup } from './sampleControls.ts';
import { GEOMETRY_LOADED_EVENT, SampleViewer } from './SampleViewer.ts';

const LOAD_FAILED = 4;

class SampleExtension implements ForgeExtension {
  constructor(readonly viewer: ForgeViewer) {}

  load(): boolean {
    return true;
  }

  unload(): boolean {
    return true;
  }

  onToolbarCreated(): void {}
}

interface Source {
  /** Rejects with the status of the answer. */
  readModel: (urn: string, token: string) => Promise<SampleModel>;
  prepare?: () => Promise<unknown>;
  canDraw?: () => boolean;
}

/** Stands in for the vendor's model viewer, with the calls that the app makes. */
export function makeModelViewer({ readModel, prepare, canDraw }: Source): ForgeLibrary {
  const extensions = new Map<string, ForgeExtensionClass>();
  let readToken: (done: (token: string) => void) => void;

  class GuiViewer3D extends SampleViewer {
    constructor(container: HTMLElement, settings: { extensions: string[] }) {
      super(container, settings, extensions);
    }

    override start(): number {
      return (canDraw?.() ?? true) ? super.start() : 1;
    }
  }

  return {
    Viewing: {
      GEOMETRY_LOADED_EVENT,
      GuiViewer3D,
      Extension: SampleExtension,
      theExtensionManager: { registerExtension: (name, extension) => extensions.set(name, extension) },
      UI: { ControlGroup: SampleControlGroup, Button: Object.assign(SampleButton, { State: BUTTON_STATE }) },
      Initializer({ getAccessToken }, onReady) {
        readToken = getAccessToken;
        void Promise.resolve(prepare?.()).then(onReady);
      },
      shutdown() {},
      Document: {
        load: (urn, onLoaded, onFailed) =>
          readToken(
            (token) =>
              void readModel(urn.replace('urn:', ''), token).then(
                (model) => {
                  const search = ({ role }: { role: string }) => (role === model.role ? [model] : []);
                  onLoaded({ getRoot: () => ({ search }) });
                },
                (status: number) => onFailed(LOAD_FAILED, 'The model could not be read', status),
              ),
          ),
      },
    },
  };
}
