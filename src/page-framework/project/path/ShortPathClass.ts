import { ProjectPathClass } from './ProjectPathClass';

/** A breadcrumb that has room for three levels on a phone. */
export class ShortPathClass extends ProjectPathClass {
  protected override get shownLevels(): number {
    return window.matchMedia('(width < 600px)').matches ? 3 : Infinity;
  }
}
