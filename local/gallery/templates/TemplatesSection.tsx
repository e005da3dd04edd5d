import Button from '@mui/material/Button';
import { useState } from 'react';
import { showFailure } from '~/server/rest/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { StrapiReportTemplate } from '~/entities/strapi-report-template/StrapiReportTemplate';
import { CreateReportDialog } from '~/screens/documents/templates/CreateReportDialog';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SortOrder } from '~/vocabulary/SortOrder';
import { Page } from '../components/Page';
import { t } from '../t';
import { useAppState } from '../useAppState';

/** Stands for the filters of a screen. */
const FILTERS = { state: 'opened', ids: ['1', '2'] };

async function readTemplates(): Promise<StrapiReportTemplate[]> {
  await awaitStartContexts();
  const sort = { field: 'templateName', order: SortOrder.ASCENDING };
  return DomainContextProvider.queryByType(ObjectType.STRAPI_REPORT_TEMPLATE).getReportTemplates({}, { sort });
}

export function TemplatesSection() {
  useAppState();
  const [templates, setTemplates] = useState<StrapiReportTemplate[]>();
  return (
    <Page title={t('Документы по шаблонам', 'Documents from templates')}>
      <Button variant="contained" onClick={() => void readTemplates().then(setTemplates, showFailure)}>
        {t('Сформировать документ', 'Generate a document')}
      </Button>
      {templates && (
        <CreateReportDialog
          isOpen
          templates={templates}
          reportParams={FILTERS}
          onClose={() => setTemplates(undefined)}
        />
      )}
    </Page>
  );
}
