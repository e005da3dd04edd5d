import { port } from '~/kernel/ports/port';
import type { ObjectType } from '~/vocabulary/ObjectType';
import type { Elements } from '../dom/dom';

export interface FavoriteParams {
  type?: ObjectType;
  /** What the page shows. */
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

/** What a header has from the components: its favourite star and its side menu. */
export const makeHeaderParts = port((_name: string): HeaderParts => ({}));
