const WEIGHTS = [3, 6, 9] as const;
const USUAL = 1;

/** The choice of the line weight. The button shows the chosen one. */
export class WeightPicker {
  weight: number = WEIGHTS[USUAL];

  constructor(
    private readonly button: HTMLElement,
    panel: HTMLElement,
    signal: AbortSignal,
  ) {
    const choose = ({ target }: Event) => {
      const size = (target as Element).closest<HTMLElement>('.tool-size');
      if (size) this.updateSize(Number(size.dataset.pos));
    };
    panel.addEventListener('click', choose, { signal });
    this.updateSize(USUAL);
  }

  private updateSize(position: number): void {
    this.weight = WEIGHTS[position] ?? WEIGHTS[USUAL];
    WEIGHTS.forEach((_, each) => this.button.classList.toggle(`weight-item-${each}`, each === position));
  }
}
