/** The texts of one language. */
export interface WordTree {
  readonly [name: string]: string | WordTree;
}
