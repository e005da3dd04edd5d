/** Notes a step of the start in the browser's timeline, where the order of the participants can be seen and tested. */
export function markStart(step: string): void {
  performance.mark(`start: ${step}`);
}
