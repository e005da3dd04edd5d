import { observer } from 'mobx-react-lite';
import type { RefObject } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { useTexts } from '~/i18n/useTexts';
import { getShownName } from '~/entities/user/getShownName';
import { DialogWithSaveButton } from '~/components/dialogs/DialogWithSaveButton';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { InformationTab } from '~/components/dialogs/parts/InformationTab';
import { getScreenType } from '~/components/root/getScreenType';
import type { CustomFormHandle } from '../custom-form/CustomForm';
import type { FormEditPresenter } from './FormEditPresenter';

type Presenter = Pick<
  FormEditPresenter<never>,
  'owner' | 'isOpen' | 'hasChanges' | 'isButtonLoading' | 'isChangesSaved' | 'setIsChangesSaved'
> & { readonly item?: { id: string; title?: string; createdDate?: number } };

interface Props {
  presenter: Presenter;
  tabs: readonly DialogTab[];
  /** The form in one of the tabs. It is checked before its item is saved. */
  formRef: RefObject<CustomFormHandle | null>;
  /** The title of the tab that tells who has made the item, and when. */
  infoTitle?: string;
  onClose: () => void;
}

/** The dialog of a stored item with its form. */
export const FormEditDialog = observer(({ presenter, tabs, formRef, infoTitle, onClose }: Props) => {
  const text = useTexts();
  const { item, owner } = presenter;
  const information: DialogTab = {
    id: 'information',
    label: text('common:common.tabs.information'),
    uiTestId: 'informationTabButton',
    renderElement: (
      <InformationTab
        {...getScreenType()}
        title={infoTitle}
        data={[
          { title: text('common:common.owner'), value: getShownName(owner) },
          { title: text('common:common.organization'), value: owner?.organization },
          { title: text('common:common.createDate'), value: DateUtils.getDateMonthAndYear(item?.createdDate) },
        ]}
        onClose={onClose}
      />
    ),
  };
  return (
    <DialogWithSaveButton
      isOpen={presenter.isOpen}
      label={item?.title || infoTitle}
      tabs={[...tabs, information]}
      hasChanges={presenter.hasChanges}
      isLoading={presenter.isButtonLoading}
      isChangesSaved={presenter.isChangesSaved}
      setIsChangesSaved={presenter.setIsChangesSaved}
      onClickSave={() => formRef.current?.submit()}
      onClose={onClose}
      dialogProps={{ id: item?.id }}
    />
  );
});
