const loadedAt = new Date(performance.timeOrigin);

/** The engine's version, which is not the app's. Each call returns a new object. */
export function getVersion() {
  return {
    major: 0,
    minor: 0,
    build: 5,
    branch: 0,
    revision: '',
    changeset: '',
    date: '',
    description: 'this is version control',
    dateInLocale: loadedAt.toLocaleString(),
    toString(): string {
      return `${this.major}.${this.minor}.${this.build} (${this.dateInLocale} / ${this.revision})`;
    },
  };
}
