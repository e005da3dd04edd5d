import { makeLogger } from '~/kernel/base/makeLogger';
import { BIM_CONST, NO_STATUS } from './BIM_CONST';

const { COMPLETED, ACCEPTED } = BIM_CONST.STATUSES;
const DEFAULT_COLORS = { [COMPLETED]: '#f3d42c', [ACCEPTED]: '#5dae4b', [NO_STATUS]: 'transparent' };

const logger = makeLogger('bim-colors');

/** The color of each status on the plan and on the screens about it. */
class BimColors {
  private colors = new Map<string, string>();

  constructor() {
    this.setDefaultColors();
  }

  setDefaultColors(): void {
    this.colors = new Map(Object.entries(DEFAULT_COLORS));
  }

  setColor(status: string, color: string): void {
    if (this.colors.has(status)) this.colors.set(status, color);
    else logger.error('trying set color to non-existent status');
  }

  getColors(): ReadonlyMap<string, string> {
    return this.colors;
  }

  getColorsByStatus(status: string): string | undefined {
    return this.colors.get(status);
  }
}

export const FenpointBimColors = new BimColors();
