import { useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { ButtonWithLabel } from '~/components/lists/items/ButtonWithLabel';
import type { FormFieldProps } from '~/screens/forms/custom-form/FormFieldProps';
import { FeedDialog } from './FeedDialog';

/** The field of a form that opens a feed. Its value is the feed's id, which the server gives. */
export function FeedField({ formData, disabled }: Pick<FormFieldProps<string>, 'formData' | 'disabled'>) {
  const t = useTexts();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <ButtonWithLabel
        label={t('feed.title')}
        buttonTitle={t('feed.viewFeed')}
        disabled={disabled}
        onClick={() => setIsOpen(true)}
      />
      <FeedDialog feedId={formData} isOpen={isOpen} onClose={() => setIsOpen(false)} />
    </>
  );
}
