import type { FileCallback } from './FileBackend';

/** Waits for one file operation: `const [error, code, text] = await fileAnswer((done) => FileApi.read(path, done))`. */
export const fileAnswer = <Result>(
  operation: (callback: FileCallback<Result>) => void,
): Promise<Parameters<FileCallback<Result>>> =>
  new Promise((resolve) => operation((...answer: Parameters<FileCallback<Result>>) => resolve(answer)));
