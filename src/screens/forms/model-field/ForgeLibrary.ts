/** A point of the model, opaque to the app. */
export type ForgePosition = object;

export interface ForgeModelDocument {
  getRoot(): { search(wanted: { type: 'geometry'; role: '3d' | '2d' }): unknown[] };
}

export interface ForgeControl {
  addClass(name: string): void;
}

export interface ForgeButton extends ForgeControl {
  onClick?: () => void;
  setState(state: number): void;
  setToolTip(text: string): void;
}

export interface ForgeControlGroup<Control = ForgeControl> extends ForgeControl {
  addControl(control: Control): void;
  removeControl(control: Control): void;
  getNumberOfControls(): number;
}

export type ForgeToolbar = ForgeControlGroup;

export interface ForgeExtension {
  viewer: ForgeViewer;
  /** Returns true when it has loaded. */
  load(): boolean;
  unload(): boolean;
  onToolbarCreated?(toolbar: ForgeToolbar): void;
}

export type ForgeExtensionClass = new (viewer: ForgeViewer, options?: object) => ForgeExtension;

export interface ForgeViewer {
  readonly canvas: HTMLElement;
  readonly container: HTMLElement;
  readonly navigation: {
    getTarget(): ForgePosition;
    getPosition(): ForgePosition;
    setView(position: ForgePosition, target: ForgePosition): void;
  };
  readonly impl: {
    selector?: { setAggregateSelection(selection: { model: unknown; ids: readonly number[] }[]): void };
    modelQueue(): { getModels(): unknown[] };
  };
  /** A result above 0 means that the device cannot show models. */
  start(): number;
  loadDocumentNode(document: ForgeModelDocument, node: unknown): unknown;
  addEventListener(event: string, listener: () => void): void;
  getSelection(): number[];
  getProperties(id: number, onRead: (properties: { dbId: number; name: string }) => void): void;
  loadExtension(name: string): unknown;
  unloadExtension(name: string): unknown;
  finish(): void;
}

export interface ForgeViewing {
  GEOMETRY_LOADED_EVENT: string;
  Initializer(
    options: { env: string; getAccessToken: (done: (token: string, lifetimeS: number) => void) => void },
    onReady: () => void,
  ): void;
  shutdown(): void;
  GuiViewer3D: new (
    container: HTMLElement,
    settings: { extensions: string[]; loaderExtensions: Record<string, string> },
  ) => ForgeViewer;
  Document: {
    load(
      urn: string,
      onLoaded: (document: ForgeModelDocument) => void,
      onFailed: (code: number, message: string, status?: number) => void,
    ): void;
  };
  Extension: ForgeExtensionClass;
  theExtensionManager: { registerExtension(name: string, extension: ForgeExtensionClass): unknown };
  UI: {
    ControlGroup: new (id: string) => ForgeControlGroup;
    Button: { new (id: string): ForgeButton; State: { ACTIVE: number; INACTIVE: number } };
  };
}

/** As much of the vendor's model viewer as the app calls. A deployment's page loads the library itself. */
export interface ForgeLibrary {
  Viewing: ForgeViewing;
}

export const findForgeLibrary = (): ForgeLibrary | undefined => (globalThis as { Autodesk?: ForgeLibrary }).Autodesk;
