import { ProjectPathClass } from './ProjectPathClass';

/** A breadcrumb that shows only the current level and its parent. */
export class ShortPathClass extends ProjectPathClass {
  protected override readonly shownLevels = 2;
}
