import type { AxiosRequestConfig } from 'axios';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { RestService } from '~/server/rest/RestService';

/** For tests: notes the requests as "GET /task?ids=a" with their bodies, and answers without a server. */
export class RecordingRestService extends RestService {
  readonly requests: string[] = [];
  readonly bodies: unknown[] = [];

  constructor(private readonly answer: (request: string, body: unknown) => unknown = () => []) {
    super();
  }

  override cancelableRequest<T>({ method = '', url = '', data }: AxiosRequestConfig): HttpRequest<T> {
    const request = `${method.toUpperCase()} ${url}`;
    this.requests.push(request);
    this.bodies.push(data);
    const answer = Promise.resolve().then(() => this.answer(request, data) as T);
    return new HttpRequest(answer, () => {});
  }
}
