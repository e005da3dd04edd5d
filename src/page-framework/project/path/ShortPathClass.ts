import { ProjectPathClass } from './ProjectPathClass';

/** A path that keeps to the place and its parent. */
export class ShortPathClass extends ProjectPathClass {
  protected override readonly shownLevels = 2;
}
