/*
 * Hosts the attachments field in a small form that can be closed and opened again. The chosen
 * documents live in this component and are copied to storage at each change, so they outlast both
 * the closing of the form and a reload of the page. A hidden output lists their ids for reading
 * from the DOM.
 */
import Button from '@mui/material/Button';
import { useState } from 'react';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { AttachmentsField } from '~/screens/documents/field/AttachmentsField';
import type { DocumentValue } from '~/screens/documents/field/DocumentPresenter';
import { Page } from '../components/Page';
import { t } from '../t';
import { useAppState } from '../useAppState';
import { PhotoCard } from './PhotoCard';

/** Stands for the form that the field belongs to. */
const saved = new LsStorage<DocumentValue[]>('gallery-documents');

/**
 * A value is either a bare id or an object with one, so both shapes come down to the id.
 */
const idOf = (value: DocumentValue) => (typeof value === 'string' ? value : value.id);

/** The file field of the organisation's forms, in a form that keeps its value. */
export function DocumentsSection() {
  useAppState();
  // Storage is read once, at mount; with nothing stored the form begins with an empty list.
  const [value, setValue] = useState(() => saved.read() ?? []);
  // Closing unmounts the field and loses its inner state, while the value above remains and is
  // handed to the new field on opening.
  const [isOpen, setIsOpen] = useState(true);
  // The one way to change the value: storage and state get the same array, so they stay in step.
  const change = (next: DocumentValue[]) => {
    saved.save(next);
    setValue(next);
  };
  return (
    <Page title={t('Файлы в форме', 'Files in a form')}>
      <Button onClick={() => setIsOpen(!isOpen)} sx={{ mb: 3 }}>
        {isOpen ? t('Закрыть форму', 'Close the form') : t('Открыть форму', 'Open the form')}
      </Button>
      {isOpen && (
        <AttachmentsField
          schema={{ title: t('Исполнительная документация', 'As-built documents') }}
          formData={value}
          idSchema={{ $id: 'documents' }}
          isMobileScreen={window.innerWidth < 600}
          onChange={change}
          onBlur={() => {}}
        />
      )}
      <output hidden>{value.map(idOf).join(' ')}</output>
      <PhotoCard />
    </Page>
  );
}
