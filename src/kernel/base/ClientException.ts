/** A failure on our own side, with an English text for developers; a subclass reports its own name. */
export class ClientException extends Error {
  constructor(message: string) {
    super(message);
    // The build shortens the names of classes.
    this.name = new.target === ClientException ? 'ClientException' : new.target.name;
  }
}
