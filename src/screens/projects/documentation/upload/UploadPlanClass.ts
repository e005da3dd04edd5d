import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { notify } from '~/kernel/ports/notify';
import { refuseInDemo } from '~/kernel/ports/refuseInDemo';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { guid } from '~/kernel/values/guid';
import { translate } from '~/i18n/translate';
import { awaitNewToken } from '~/server/older/awaitNewToken';
import { explainFailure } from '~/server/older/explainFailure';
import type { HttpAnswer } from '~/server/older/HttpResult';
import { transfer } from '~/server/older/transfer';
import { GATEWAY_TIMEOUT, MAY_BE_CREATED } from '~/server/rest/failures/RequestFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
import type { Elements } from '~/page-framework/dom/dom';
import { checkPlanFiles } from './checkPlanFiles';
import { FileButton } from './FileButton';
import { type PlanUploadEntry, PlanUploads } from './PlanUploads';

interface UploadHandlers {
  getParentId(): string;
  /** Creates the upload entries. Only the files that it leaves in `data.files` are sent. */
  onStart(event: Event, data: { files: File[] }): void;
  onDone(answer: unknown): void;
  /** The message names the file. With `mayHaveArrived` it is not certain that the upload has failed. */
  onFail(message: string, mayHaveArrived?: boolean): void;
}

export interface UploadPlanParams extends UploadHandlers {
  btn: Elements;
  /** For the log. */
  name: string;
}

/** A large drawing on a slow network can take any time, as long as it makes progress. */
const NO_TIMEOUT = 0;
const LONGEST_SILENCE_MS = 300_000;
const SILENCE: HttpAnswer = { status: 0, statusText: 'timeout', responseText: '' };

/** What `explainFailure` returns also if a proxy has sent a page of its own. */
const NO_ANSWER = 'system.checkServConn';

const logger = makeLogger('upload plans');

function readJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch (error) {
    return logger.error('the answer to an upload is no JSON', error);
  }
}

/** Uploads the files of one button, which the server turns into plans. Each has a request of its own. */
export class UploadPlanClass {
  private params?: UploadPlanParams;
  private button?: FileButton;

  constructor(private readonly transmit = transfer) {}

  getUploadsById(parentId: string): PlanUploadEntry[] | undefined {
    return PlanUploads.ofParent(parentId);
  }

  getItemById(id: string): PlanUploadEntry | undefined {
    return PlanUploads.ofId(id)?.entry;
  }

  createNewEntry(parentId: string, files: readonly (File | string)[]): void {
    for (const file of files) PlanUploads.add(parentId, file);
  }

  /** Uploads files that did not come from the button. */
  upload(parentId: string, files: readonly File[]): void {
    const handlers: UploadHandlers = {
      getParentId: () => parentId,
      onStart: (_, { files: accepted }) => this.createNewEntry(parentId, accepted),
      onDone() {},
      onFail: (message) => notify('error', message),
    };
    this.start(handlers, new Event('change'), files);
  }

  abortItem(id: string): void {
    const upload = PlanUploads.ofId(id);
    if (upload) PlanUploads.abort(upload);
  }

  defineParams(params: UploadPlanParams): void {
    this.button?.destroy();
    this.params = params;
    this.button = new FileButton(params.btn, (event, files) => this.start(params, event, files));
  }

  disable(): void {
    if (!this.params) return;
    this.button?.setEnabled(false);
    logger.log(`upload button disabled: ${this.params.name}`);
  }

  enable(name: string): void {
    if (!this.params) return;
    this.params.name = name;
    this.button?.setEnabled(true);
    logger.log(`upload button enabled: ${name}`);
  }

  private start(params: UploadHandlers, event: Event, picked: readonly File[]): void {
    const { accepted, messages } = checkPlanFiles(picked);
    for (const message of messages) params.onFail(message);
    if (!accepted.length || refuseInDemo()) return;
    const parentId = params.getParentId();
    const data = { files: accepted };
    params.onStart(event, data);
    for (const file of data.files) {
      const begin = () => this.send(params, parentId, file);
      const upload = PlanUploads.ofFile(file);
      if (upload) PlanUploads.enqueue(upload, begin);
      else begin();
    }
  }

  private send(params: UploadHandlers, parentId: string, file: File, mayRepeat = true): void {
    const upload = PlanUploads.ofFile(file);
    const data = new FormData();
    data.append('folderId', parentId);
    data.append('file', file, FileUtils.getComposedName(file));

    let silence: ReturnType<typeof setTimeout> | undefined;
    const awaitProgress = () => {
      clearTimeout(silence);
      silence = setTimeout(() => {
        abort();
        void onEnd(SILENCE);
      }, LONGEST_SILENCE_MS);
    };
    let isAllSent = false;
    const onProgress = (total: number, done: number) => {
      awaitProgress();
      isAllSent ||= total > 0 && done >= total;
      if (upload && total) PlanUploads.advance(upload, Math.min(100, Math.floor((done * 100) / total)));
    };
    const token = CurrentUser.getToken();
    const isSameUser = sameUser();
    const onEnd = async (answer: HttpAnswer) => {
      clearTimeout(silence);
      const isAccepted = answer.status >= 200 && answer.status < 300;
      const refusal = explainFailure(answer, token);
      const renewal = mayRepeat && awaitNewToken(answer, token, isSameUser);
      const isRenewed = renewal && (await renewal);
      // Ended meanwhile, by the user or by a logout: the next user must not hear of it.
      if (!isSameUser() || (upload && !PlanUploads.ofId(upload.entry.id))) return;
      if (isRenewed) return this.send(params, parentId, file, false);
      const plan = isAccepted && !refusal && readJson(answer.responseText);
      if (!answer.status) PlanUploads.holdOthers();
      if (upload) PlanUploads.end(upload, Boolean(plan));
      if (plan) return params.onDone(plan);
      const mayHaveArrived = isAllSent && (refusal === NO_ANSWER || answer.status === GATEWAY_TIMEOUT);
      const message = mayHaveArrived ? MAY_BE_CREATED : (refusal ?? 'system.errorHttpParse');
      params.onFail(`${translate.getTranslate(message)} - ${escapeHtml(file.name)}`, mayHaveArrived);
    };
    const url = `${AppConfig.server.nServiceUrl}/plan`;
    const headers = { 'x-auth-token': token };
    awaitProgress();
    const abort = this.transmit(
      { url, headers, data, timeout: NO_TIMEOUT },
      onProgress,
      (answer) => void onEnd(answer),
    );
    if (!upload) return;
    upload.abort = () => {
      clearTimeout(silence);
      abort();
    };
    upload.entry.reqId = guid();
  }
}
