/** Cuts the words of one language down to their stems. */
export class Stemmer {
  /** `alphabet` holds the language's lower-case letters. A word belongs to the language if it begins with one. */
  constructor(
    readonly alphabet: string,
    readonly getWord: (word: string) => string,
  ) {}

  isMyLang(word: string): boolean {
    return word !== '' && this.alphabet.includes(word[0]!.toLowerCase());
  }
}
