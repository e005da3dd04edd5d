import { port } from '~/kernel/ports/port';
import type { ObjectType } from '~/vocabulary/ObjectType';
import type { Elements } from '../dom/dom';

export interface FavoriteParams {
  type?: ObjectType;
  /** Returns the item that the page shows. */
  getCurrent?: () => { id?: string | null; ancestry?: string | null } | null | undefined;
}

export interface HeaderStar {
  init(params?: FavoriteParams): void;
  prepareContent(params: FavoriteParams & { content: Elements; button: Elements }): void;
  updateState(): Promise<void>;
  destroy(): void;
}

export interface HeaderMenu {
  prepareContent(): void;
  onShow(): void;
  destroy(): void;
}

export interface HeaderParts {
  star?: HeaderStar;
  makeMenu?: () => HeaderMenu;
}

/** The favourite star and the side menu of a header. A port, because `components/` implements them. */
export const makeHeaderParts = port((_name: string): HeaderParts => ({}));
