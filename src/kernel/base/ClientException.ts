/** A failure on our own side, with an English text for developers; a subclass reports its own name. */
export class ClientException extends Error {
  constructor(message: string) {
    super(message);
    this.name = new.target.name;
  }
}
