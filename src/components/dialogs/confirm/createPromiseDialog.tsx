import type { ComponentType } from 'react';
import { makeLogger } from '~/kernel/base/makeLogger';
import { renderRoot } from '../../root/renderRoot';

export interface PromiseDialogProps<Answer> {
  resolve: (answer: Answer) => void;
  reject: (reason: unknown) => void;
  dispose: () => void;
  show: true;
}

const REMOVED_AFTER_MS = 1000;

const logger = makeLogger('promise-dialog');

/** Turns a dialog component into a function that shows it in its own element and resolves with the user's answer. */
export const createPromiseDialog =
  <Answer, Props extends object = object>(
    Component: ComponentType<Props & PromiseDialogProps<Answer>>,
    delay = REMOVED_AFTER_MS,
    parent: HTMLElement = document.body,
  ) =>
  (props: Props): Promise<Answer> =>
    new Promise((resolve, reject) => {
      const place = parent.appendChild(document.createElement('div'));
      const dispose = () =>
        void setTimeout(() => {
          end();
          setTimeout(() => place.remove());
        }, delay);
      const own: PromiseDialogProps<Answer> = {
        resolve: (answer) => (dispose(), resolve(answer)),
        reject: (reason) => (dispose(), reject(reason as Error)),
        dispose,
        show: true,
      };
      const end = renderRoot(place, <Component {...own} {...props} />, (failure) => {
        logger.error('the dialog could not be drawn', failure);
        own.reject(failure);
      });
    });
