/** Cuts the words of one language down to their stems. */
export class Stemmer {
  /** `alphabet` holds the lower-case letters by which the language knows its words. */
  constructor(
    readonly alphabet: string,
    readonly getWord: (word: string) => string,
  ) {}

  isMyLang(word: string): boolean {
    return word !== '' && this.alphabet.includes(word[0]!.toLowerCase());
  }
}
