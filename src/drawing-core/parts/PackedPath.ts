import type { Box } from './Box';
import type { PathComponent, PathFigureData, PathTarget, Point } from './FigureData';
import { PATH_COMMANDS, type PathPack } from './PathPack';

/** A path whose numbers stay in a `PathPack`. It can be read like a plain record, and always begins with a move. */
export class PackedPath implements PathFigureData {
  id: string | undefined;
  readonly parameters: PathFigureData['parameters'];

  constructor(
    private readonly pack: PathPack,
    private readonly index: number,
  ) {
    this.id = pack.ids.get(index);
    this.parameters = pack.looks[pack.lookNumbers[index]!];
  }

  /** Built anew at each access. */
  get components(): PathComponent[] {
    const { commands, points, starts } = this.pack;
    let at = starts[2 * this.index + 1]!;
    const next = (): Point => ({ x: points[at++]!, y: points[at++]! });
    return Array.from(commands.subarray(starts[2 * this.index], starts[2 * this.index + 2]), (command) => {
      const [type, length] = PATH_COMMANDS[command]!;
      return length === 1 ? { type, point: next() } : { type, points: Array.from({ length }, next) };
    }) as PathComponent[];
  }

  trace(target: PathTarget): void {
    const { commands, points: p, starts } = this.pack;
    let at = starts[2 * this.index + 1]!;
    for (let step = starts[2 * this.index]!, end = starts[2 * this.index + 2]!; step < end; step++) {
      const command = commands[step];
      if (command === 0) target.moveTo(p[at++]!, p[at++]!);
      else if (command === 1) target.lineTo(p[at++]!, p[at++]!);
      else if (command === 2) target.quadraticCurveTo(p[at++]!, p[at++]!, p[at++]!, p[at++]!);
      else target.bezierCurveTo(p[at++]!, p[at++]!, p[at++]!, p[at++]!, p[at++]!, p[at++]!);
    }
  }

  writeBox(box: Box): void {
    const { boxes } = this.pack;
    const at = 4 * this.index;
    box.minx = boxes[at]!;
    box.miny = boxes[at + 1]!;
    box.maxx = boxes[at + 2]!;
    box.maxy = boxes[at + 3]!;
    box.w = box.maxx - box.minx;
    box.h = box.maxy - box.miny;
  }

  toJSON(): PathFigureData {
    return { id: this.id, components: this.components, parameters: this.parameters };
  }
}
