/*
 * Stands in for the editor around an engine: it offers undo and redo, fills the object tips and
 * answers the questions that tools ask through host events. An event handler turns the request
 * into a Question, which is kept in state and shown as a modal dialog. Closing the dialog passes
 * the typed values, or nothing, to that question's own answer.
 */
import RedoIcon from '@mui/icons-material/Redo';
import UndoIcon from '@mui/icons-material/Undo';
import { type ReactNode, useEffect, useState } from 'react';
import type { PromptRequest } from '~/drawing-core/editor/FenpointPromptEventSender';
import type { Engine } from '~/drawing-core/engine/Engine';
import { makeDiv } from '~/drawing-core/engine/makeDiv';
import { translate } from '~/i18n/translate';
import { translateTools } from '~/viewer/tools/translateTools';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import { PlanHostEvents } from '~/viewer/PlanHostEvents';
import { t } from '../t';
import './toolsHost.css';

const UNITS = ['mm', 'cm', 'm', 'inches', 'feet'];

interface Question {
  fields: ReactNode;
  /** Without values when the user cancelled. */
  answer(values?: Record<string, string>): void;
}

const askText = (request: PromptRequest): Question => ({
  fields: (
    <label>
      {t('Текст пометки', 'Text of the annotation')}
      <input name="text" autoComplete="off" />
    </label>
  ),
  // Cancelling gives apply(false, undefined). Submitting an empty text still counts as an answer,
  // because the values object itself is truthy.
  answer: (values) => request.apply(Boolean(values), values),
});

const askLength = ({ api, measure }: Engine, drawnLength: number): Question => ({
  fields: (
    <>
      <label>
        {t('Длина отрезка', 'Length of the line')}
        <input name="length" type="number" inputMode="decimal" min="0.001" step="any" required />
      </label>
      <label>
        {t('Единицы', 'Unit')}
        <select name="unit" defaultValue={measure.type}>
          {UNITS.map((unit) => (
            <option key={unit}>{unit}</option>
          ))}
        </select>
      </label>
    </>
  ),
  answer(values) {
    // The scale is real length per drawn unit: 5 typed for a line drawn 200 long gives 5 / 200 =
    // 0.025. The field's minimum of 0.001 keeps zero out. Cancelling undoes instead, so no line
    // stays without a length.
    if (values) api.measureScale(Number(values.length) / drawnLength, values.unit, values.unit);
    else api.undo();
  },
});

function addObjectTips({ tooltip, api }: Engine): void {
  // One element serves for the tips of all objects; its content is replaced at each draw, and the
  // defaults clear it when an object has no name or properties.
  const tip = makeDiv('tools-tip');
  tooltip.register('objects', tip);
  api.on(HostEvents.tooltipDraw, ({ name = '', properties = [] }) =>
    tip.replaceChildren(name, ...properties.map((fact) => makeDiv('', `${fact.name}: ${fact.value}`))),
  );
}

/**
 * Defined outside the component so that the ref keeps its identity. An inline function would be
 * called again at each render, not just when the dialog appears; the null passed on removal is
 * ignored.
 */
const showModal = (dialog: HTMLDialogElement | null) => dialog?.showModal();

/** What the plan editor will do for the tools: undo and redo, tips, and the answers to their questions. */
export function ToolsHost({ engine }: { engine: Engine }) {
  const { api } = engine;
  const [question, setQuestion] = useState<Question>();
  const language = translate.getCurrLang();

  useEffect(() => addObjectTips(engine), [engine]);
  useEffect(() => translateTools(engine), [engine, language]);

  useEffect(() => {
    api.on(PlanHostEvents.textPrompt, '.tools-host', (request) => {
      api.trig(request.catchEv);
      setQuestion(askText(request));
    });
    api.on(PlanHostEvents.unitAdded, '.tools-host', (length) => setQuestion(askLength(engine, length)));
    // The shared namespace takes off both handlers at once, so a new engine does not leave the old
    // one asking.
    return () => void api.off('.tools-host');
  }, [api, engine]);

  const close = (form?: HTMLFormElement) => {
    // Without a form the answer gets undefined, which means cancelled. The fields are read by
    // their name attributes, so those must match the keys that the answers use.
    question?.answer(form && (Object.fromEntries(new FormData(form)) as Record<string, string>));
    setQuestion(undefined);
  };

  return (
    <>
      <div className="tools-history">
        <button aria-label={t('Отменить', 'Undo')} onClick={() => api.undo()}>
          <UndoIcon />
        </button>
        <button aria-label={t('Вернуть', 'Redo')} onClick={() => api.redo()}>
          <RedoIcon />
        </button>
      </div>
      {question && (
        <dialog className="tools-question" ref={showModal} onCancel={() => close()}>
          <form method="dialog" onSubmit={({ currentTarget }) => close(currentTarget)}>
            {question.fields}
            <footer>
              <button type="button" onClick={() => close()}>
                {t('Отмена', 'Cancel')}
              </button>
              <button type="submit">{t('Готово', 'Done')}</button>
            </footer>
          </form>
        </dialog>
      )}
    </>
  );
}
