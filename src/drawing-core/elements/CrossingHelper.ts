import type { Engine } from '../engine/Engine';
import type { BasePartClass } from '../parts/BasePartClass';
import { areBoxesCrossing, type Box, emptyBox, isBoxInBox, isPointInBox, widenBox } from '../parts/Box';
import type { PartData, Point } from '../parts/FigureData';
import type { Clip } from './Clip';
import {
  getCorners,
  isCircleInBox,
  isDiagonalInBox,
  isFrameInBox,
  isPointInPolygon,
  isPolylineInBox,
  isSegmentInBox,
} from './crossings';

export type CrossTest = (part: BasePartClass, clip: Clip) => boolean;

/** The exact hit tests, run after the bounding boxes were found to touch. `crossTypes` has one per type of figure. */
export interface Detector {
  forSelect: (part: BasePartClass, box: Box, clip: Clip) => boolean;
  forHover: (part: BasePartClass, box: Box, clip: Clip) => boolean;
  crossTypes: Record<string, CrossTest>;
}

/** What a figure of the type "circle" offers; an inner radius makes it a ring. */
export interface CirclePart extends BasePartClass {
  getCenterPoint(): Point;
  getRadius(): number;
  getInternalRadius(): number;
}

const DEFAULT = '__default';
const USUAL_DETECTOR = 'in-selection-box';

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);
const always = () => true;

/** The two points that lines, crosses and boxes are drawn between. */
const getEnds = (part: BasePartClass) => (part.data() as PartData & { points: [Point, Point] }).points;

function getSpannedBox(part: BasePartClass): Box {
  const box = emptyBox();
  for (const point of getEnds(part).slice(0, 2)) widenBox(box, point);
  return box;
}

/** Finds the figures under the pointer or in an area. */
export class CrossingHelper {
  static readonly isBoxCrossingBox = areBoxesCrossing;

  readonly TYPE_POLY = 'poly';
  readonly TYPE_CIRCLE = 'circle';
  readonly TYPE_LINE = 'line';
  readonly TYPE_TEXT = 'text';
  readonly TYPE_CROSS = 'cross';
  readonly TYPE_BOX = 'box';
  readonly TYPE_DEFAULT = DEFAULT;

  readonly isBoxCrossingBox = areBoxesCrossing;
  readonly isPointInBox = isPointInBox;
  readonly isBoxInBox = isBoxInBox;

  private readonly detectors = new Map<string, Detector>();
  private active: Detector;

  constructor(private readonly engine: Engine) {
    this.registerDetectType('default', { forSelect: always, forHover: () => false, crossTypes: {} });
    this.registerDetectType(USUAL_DETECTOR, this.makeShapeDetector());
    this.registerDetectType('in-near-point', this.makeNearDetector());
    this.active = this.detectors.get(USUAL_DETECTOR)!;
  }

  start(): void {
    const name = this.engine.config.selectionDetectType || USUAL_DETECTOR;
    if (!this.detectors.has(name)) this.engine.log('crossing-helper').warn('using default crossing detector');
    this.active = this.detectors.get(name) ?? this.detectors.get(USUAL_DETECTOR)!;
  }

  stop(): void {}

  registerDetectType(name: string, detector: Detector): void {
    const logger = this.engine.log('crossing-helper');
    const { forSelect, forHover, crossTypes }: Partial<Detector> = detector;
    if (this.detectors.has(name)) logger.error('trying to detect already defined detectTypes');
    else if (!forSelect || !forHover || !crossTypes) logger.error('not defined type methods or crossTypes');
    else this.detectors.set(name, detector);
  }

  /** Adds the test of one more type of figure. */
  registerInDetectType(detectorName: string, type: string, test: CrossTest): void {
    const detector = this.detectors.get(detectorName);
    if (detector && !(type in detector.crossTypes)) {
      detector.crossTypes[type] = test;
      return;
    }
    this.engine.log('crossing-helper').error(`wrong ${detector ? 'cross' : 'detector'} name for register in detector`);
  }

  detectCrossSelection(part: BasePartClass, clip: Clip): boolean {
    const box = part.getSeenBox();
    return areBoxesCrossing(box, clip) && this.active.forSelect(part, box, clip);
  }

  detectCrossHover(part: BasePartClass, clip: Clip): boolean {
    const box = part.getSeenBox();
    return areBoxesCrossing(box, clip) && this.active.forHover(part, box, clip);
  }

  getCrossByType(part: BasePartClass, clip: Clip, crossTypes: Readonly<Record<string, CrossTest>>): boolean {
    const test = crossTypes[part.propPointsType()] ?? crossTypes[DEFAULT];
    return test?.(part, clip) ?? false;
  }

  /** The point of a figure that is nearest to the clip's, for drawing tools to snap to. */
  getNearestPoint(part: BasePartClass, clip: Clip): (Point & { distance: number }) | undefined {
    if (!areBoxesCrossing(part.getSeenBox(), clip)) return undefined;
    let nearest: (Point & { distance: number }) | undefined;
    for (const { x, y } of this.getSnapPoints(part, clip)) {
      const away = distance({ x, y }, clip);
      if (!nearest || away <= nearest.distance) nearest = { x, y, distance: away };
    }
    return nearest;
  }

  private getSnapPoints(part: BasePartClass, clip: Clip): readonly Point[] {
    const points = part.getHelpPoints();
    if (part.propPointsType() === 'box') {
      const [a, b] = points as [Point, Point];
      return [a, b, { x: a.x, y: b.y }, { x: b.x, y: a.y }];
    }
    if (part.propPointsType() !== 'circle') return points;

    const circle = part as CirclePart;
    const centre = circle.getCenterPoint();
    const away = distance(centre, clip);
    if (!away) return [centre];
    const ratio = circle.getRadius() / away;
    const onCircle = { x: centre.x + (clip.x - centre.x) * ratio, y: centre.y + (clip.y - centre.y) * ratio };
    return away < distance(onCircle, clip) ? [centre] : [onCircle];
  }

  /** A tap hits the inside of shapes; a dragged area selects what lies wholly inside it. */
  private makeShapeDetector(): Detector {
    const isInside: CrossTest = (part, clip) => isPointInPolygon(clip, part.getHelpPoints());
    const crossTypes: Record<string, CrossTest> = {
      circle: (part, clip) => distance((part as CirclePart).getCenterPoint(), clip) <= (part as CirclePart).getRadius(),
      line: always,
      box: always,
      cross: always,
      text: always,
      poly: isInside,
      [DEFAULT]: isInside,
    };
    return {
      forSelect: (part, box, clip) =>
        clip.isSinglePoint === false ? isBoxInBox(box, clip) : this.getCrossByType(part, clip, crossTypes),
      forHover: (part, _box, clip) => this.getCrossByType(part, clip, crossTypes),
      crossTypes,
    };
  }

  /** Hits lines, not what they enclose. */
  private makeNearDetector(): Detector {
    const isCrossed: CrossTest = (part, clip) => isPolylineInBox(part.getHelpPoints(), clip);
    const crossTypes: Record<string, CrossTest> = {
      circle: (part, clip) => this.isRingCrossed(part as CirclePart, clip),
      line: (part, clip) => isSegmentInBox(...getEnds(part), clip),
      cross: (part, clip) => isDiagonalInBox(getSpannedBox(part), clip),
      box: (part, clip) => isFrameInBox(getSpannedBox(part), clip),
      text: always,
      poly: isCrossed,
      [DEFAULT]: isCrossed,
    };
    const detect: Detector['forHover'] = (part, box, clip) =>
      isBoxInBox(box, clip) || this.getCrossByType(part, clip, crossTypes);
    return { forSelect: detect, forHover: detect, crossTypes };
  }

  private isRingCrossed(part: CirclePart, clip: Clip): boolean {
    const centre = part.getCenterPoint();
    if (!isCircleInBox(centre, part.getRadius(), clip)) return false;
    const inner = part.getInternalRadius();
    if (!(inner > 0)) return true;
    const tolerance = (3 / this.engine.scale.val) * 2 + 0.001;
    const reach = Math.max(0.001, inner - tolerance);
    return getCorners(clip).some((corner) => distance(corner, centre) > reach);
  }
}
