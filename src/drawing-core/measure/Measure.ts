import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';

const PER_INCH = {
  inches: 1,
  feet: 1 / 12,
  yards: 1 / 36,
  miles: 1 / 63_360,
  mm: 25.4,
  cm: 2.54,
  m: 0.0254,
  km: 0.000_025_4,
};

/** The tolerance for floating-point error: 0.57 × 100 is less than 57, and the error grows far from the origin. */
const NOISE = { share: 1e-11, ofLastDigit: 0.01 };

export type Unit = keyof typeof PER_INCH;

function toUnit(name = ''): Unit | undefined {
  if (name === 'in') return 'inches';
  return Object.hasOwn(PER_INCH, name) ? (name as Unit) : undefined;
}

/** Converts the sheet's coordinates to real lengths, and formats them. */
export class Measure {
  /** The length of one coordinate unit, in the plan's unit. */
  val = 1;
  readonly decimals = 2;
  /** The plan's unit. */
  type: Unit = 'mm';
  /** The unit of the labels. */
  view: Unit = 'mm';

  constructor(private readonly engine: Engine) {}

  start(): void {
    this.engine.bus.on(EngineEvents.loader.scaled, '.measure', (scale, unit) =>
      this.setScale(scale, unit ?? undefined, unit ?? undefined),
    );
  }

  stop(): void {
    this.engine.bus.off('.measure');
    this.val = 1;
    this.type = this.view = 'mm';
  }

  /** Does nothing without a valid `scale`. An unknown unit leaves the current one unchanged. */
  setScale(scale?: number | string, planUnit?: string, displayUnit?: string): void {
    const value = Number(scale);
    if (this.engine.isStopped() || !value || !Number.isFinite(value)) return;
    this.val = value;
    this.type = toUnit(planUnit) ?? this.type;
    this.view = toUnit(displayUnit) ?? this.view;
    this.engine.drawing.draw();
  }

  /**
   * Formats a length (or with `power` 2 an area), converted from the plan's unit to the labels'. Truncates, not rounds.
   */
  parseNumber(value: number, power = 1): string {
    const factor = 10 ** this.decimals;
    const converted = value * (PER_INCH[this.view] / PER_INCH[this.type]) ** power;
    const digits = converted * factor;
    const cut = Math.floor(digits + Math.min(Math.abs(digits) * NOISE.share, NOISE.ofLastDigit));
    const whole = Math.floor(cut / factor);
    const fraction = cut - whole * factor;
    const grouped = String(whole).replace(/\B(?=(\d{3})+$)/g, ' ');
    return fraction ? `${grouped}.${String(fraction).padStart(this.decimals, '0')}` : grouped;
  }
}
