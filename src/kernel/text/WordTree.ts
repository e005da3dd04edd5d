/** The texts of one language by name. The elements of an array have the names 0, 1, 2... */
export interface WordTree {
  readonly [name: string]: string | readonly string[] | WordTree;
}
