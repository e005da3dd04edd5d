import type {
  PhoneEntry,
  PhoneTransfer,
  PhoneTransfers,
  TransferProgress,
  UploadOptions,
} from '~/kernel/bridge/PhoneBridge';
import type { Faults } from './Faults';
import type { LocalFiles } from './LocalFiles';

const NO_FILE = { code: 1 };
const BAD_ADDRESS = { code: 2 };
const NO_CONNECTION = { code: 3 };
const ABORTED = { code: 4 };

interface Request {
  method: string;
  url: string;
  headers?: Readonly<Record<string, string>>;
  body?: FormData;
  onProgress?: TransferProgress;
}

/** Simulates the phone's native downloads and uploads with the page's own requests. */
export class LocalTransfers implements PhoneTransfers {
  constructor(
    private readonly files: LocalFiles,
    private readonly faults: Faults,
  ) {}

  download(fromUrl: string, toFile: string, onProgress?: TransferProgress): PhoneTransfer<PhoneEntry> {
    return this.start('download', toFile, async (signal) => {
      const { status, response } = await this.send({ method: 'GET', url: fromUrl, onProgress }, signal);
      if (status === 404) throw NO_FILE;
      if (status >= 400) throw NO_CONNECTION;
      await this.files.write(toFile, response);
      return this.files.getFile(toFile);
    });
  }

  upload(
    file: string,
    toUrl: string,
    { fileKey, fileName, mimeType, httpMethod = 'POST', headers, onProgress }: UploadOptions,
  ): PhoneTransfer<{ responseCode: number; response: string }> {
    return this.start('upload', file, async (signal) => {
      const content = await this.files.readBlob(file);
      const body = new FormData();
      body.append(fileKey, new Blob([content], { type: mimeType ?? content.type }), fileName);
      const { status, response } = await this.send(
        { method: httpMethod, url: toUrl, headers, body, onProgress },
        signal,
      );
      if (status >= 400) throw NO_CONNECTION;
      return { responseCode: status, response: await response.text() };
    });
  }

  private start<Result>(
    name: string,
    address: string,
    transfer: (signal: AbortSignal) => Promise<Result>,
  ): PhoneTransfer<Result> {
    const abortion = new AbortController();
    return {
      result: this.faults.run({ name, address, run: () => transfer(abortion.signal) }),
      abort: () => abortion.abort(),
    };
  }

  private send(
    { method, url, headers = {}, body, onProgress }: Request,
    signal: AbortSignal,
  ): Promise<{ status: number; response: Blob }> {
    return new Promise((resolve, reject) => {
      if (signal.aborted) return reject(ABORTED);
      // Native transfers accept only absolute URLs, so a relative one must fail here too.
      if (!URL.canParse(url)) return reject(BAD_ADDRESS);
      const request = new XMLHttpRequest();
      request.open(method, url);
      request.responseType = 'blob';
      for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
      const source = body ? request.upload : request;
      source.onprogress = ({ loaded, total, lengthComputable }) =>
        onProgress?.({ loaded, total: lengthComputable ? total : undefined });
      request.onload = () => resolve({ status: request.status, response: request.response as Blob });
      request.onerror = () => reject(NO_CONNECTION);
      request.onabort = () => reject(ABORTED);
      signal.addEventListener('abort', () => request.abort());
      request.send(body);
    });
  }
}
