/** The texts of one language under their names; a list stands for names 0, 1, 2. */
export interface WordTree {
  readonly [name: string]: string | readonly string[] | WordTree;
}
