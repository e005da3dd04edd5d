/*
 * Offers one button for each kind of notice, and a last one for an information notice with an
 * onOpen handler. Nothing is kept in state: each click calls Notify directly.
 */
import Button from '@mui/material/Button';
import { Notify } from '~/components/notices/Notify';
import { t } from '../t';
import { Row } from './Row';

/**
 * Message texts are translated within the handlers, at the click, while button labels are
 * translated at render. The error gets a dotted key instead of a text from t(), and the warning
 * gets a string with HTML markup in it.
 */
export const Notices = () => (
  <Row>
    <Button variant="outlined" onClick={() => Notify.success(t('Замечание сохранено', 'The task is saved'))}>
      {t('Успех', 'Success')}
    </Button>
    <Button variant="outlined" onClick={() => Notify.error('system.checkServConn')}>
      {t('Ошибка', 'Error')}
    </Button>
    <Button
      variant="outlined"
      onClick={() =>
        Notify.warning(
          t(
            'План <b>А-101</b> изменился.<br><a href="https://example.com">Открыть новую версию</a>',
            'Plan <b>A-101</b> has changed.<br><a href="https://example.com">Open the new version</a>',
          ),
        )
      }
    >
      {t('Предупреждение', 'Warning')}
    </Button>
    <Button variant="outlined" onClick={() => Notify.info(t('Синхронизация началась', 'The sync has begun'))}>
      {t('Сообщение', 'Information')}
    </Button>
    <Button
      variant="outlined"
      onClick={() =>
        Notify.info(t('Документ готов', 'The document is ready'), {
          // The follow-up notice has no onOpen of its own, so the chain ends after one step.
          onOpen: () => Notify.info(t('Документ', 'Document')),
        })
      }
    >
      {t('С кнопкой', 'With a button')}
    </Button>
  </Row>
);
