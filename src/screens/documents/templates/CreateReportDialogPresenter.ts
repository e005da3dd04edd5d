import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { Release } from '~/kernel/base/Release';
import { latestOnly } from '~/kernel/values/latestOnly';
import { screenTexts } from '~/i18n/screenTexts';
import { showFailure } from '~/server/rest/failures/showFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import type { StrapiReportTemplate } from '~/entities/strapi-report-template/StrapiReportTemplate';
import { Notify } from '~/components/notices/Notify';
import type { ShownForm } from '~/screens/forms/custom-form/ShownForm';
import type { FieldUpdate } from '~/screens/forms/custom-form/updateField';
import { FormSession } from '~/screens/forms/session/FormSession';
import { keepDraft } from '~/screens/forms/session/keepDraft';
import { ObjectType } from '~/vocabulary/ObjectType';
import { tellOfUnsent } from '../reports/creator/tellOfUnsent';
import { awaitFiles } from './awaitFiles';

/** One opening of the dialog: the template that the user has chosen, and its form, which is never stored. */
export class CreateReportDialogPresenter {
  currentTemplate: StrapiReportTemplate | null = null;
  isGenerating = false;
  private session?: FormSession<FormInstance>;
  private endDraft: Release = () => {};
  private readonly choices = latestOnly();
  private readonly user = CurrentUser.getCurrentUserWithParsedToken();

  constructor() {
    makeObservable<this, 'session'>(this, {
      currentTemplate: observableRef,
      isGenerating: observable,
      session: observableRef,
      formInstance: computed,
      form: computed,
      hasChanges: computed,
      setCurrentTemplate: action,
    });
  }

  get formInstance(): FormInstance | undefined {
    return this.session?.item;
  }

  get form(): ShownForm | undefined {
    return this.session?.form;
  }

  get hasChanges(): boolean {
    return Boolean(this.session?.hasChanges);
  }

  /** Without a template, the user is back at the list. What he has filled in is gone. */
  async setCurrentTemplate(template: StrapiReportTemplate | null, reportParams: object = {}): Promise<void> {
    const isCurrent = this.choices.next();
    this.endDraft();
    const session = new FormSession<FormInstance>({ isCreation: true });
    this.currentTemplate = template;
    this.session = session;
    this.isGenerating = false;
    if (!template?.formId) return;
    const { formId } = template;
    try {
      await awaitStartContexts();
      const [instance, form] = await Promise.all([
        DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE).createEntity({ formId }, undefined, true),
        DomainContextProvider.queryByType(ObjectType.FORM).getById(formId),
      ]);
      if (!isCurrent() || !form) return;
      session.receive(instance, form);
      // What was entered for the document of one item must not return in that of another.
      const { ids = [] } = reportParams as { ids?: readonly string[] };
      this.endDraft = keepDraft(['document', template.id, ...ids].join(' '), session);
    } catch (failure) {
      if (isCurrent()) showFailure(failure);
    }
  }

  onChangeFormData = (data: object, isEdit?: boolean, update?: FieldUpdate): void =>
    this.session?.changeData(data, isEdit, update);

  /**
   * Each request makes a document, so presses are ignored until the first one is answered. Photos that were just added
   * are awaited, and what is changed meanwhile counts.
   */
  async onSubmitForm(reportParams: object, onClose: () => void): Promise<void> {
    const { currentTemplate, choices } = this;
    if (!currentTemplate || !this.formInstance || this.isGenerating) return;
    const isCurrent = choices.next();
    const isSameUser = sameUser();
    runInAction(() => (this.isGenerating = true));
    let isSent = false;
    try {
      await awaitFiles(() => this.formInstance?.data);
      const { formInstance } = this;
      if (!isCurrent() || !formInstance) return;
      isSent = true;
      formInstance.canSave();
      const { data } = formInstance.onSave();
      // The status of an inspection is not in its form.
      void tellOfUnsent([ObjectType.FORM_INSTANCE, ObjectType.INSPECTION_REQUEST]);
      await DomainContextProvider.controllerByType(ObjectType.STRAPI_REPORT_TEMPLATE).generateReport(
        currentTemplate.id,
        data,
        { ...reportParams, currentUser: this.user },
      );
      if (!isSameUser()) return;
      Notify.info(screenTexts().t('common:reportTemplateDialog.loadingDocument'));
      if (!isCurrent()) return;
      // `end` comes first: a close that waits for the answer would ask about entries that have been sent.
      this.end();
      onClose();
    } catch (failure) {
      if (isSameUser() && (isSent || isCurrent())) showFailure(failure);
    } finally {
      if (isCurrent()) runInAction(() => (this.isGenerating = false));
    }
  }

  /** The dialog has gone. A document that is being made still gets its notice. */
  end(): void {
    this.choices.drop();
    this.endDraft();
  }
}
