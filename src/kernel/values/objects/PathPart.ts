/** One segment of an ancestry path. */
export class PathPart {
  constructor(
    public id: string | null = null,
    public type: string | null = null,
  ) {}
}
