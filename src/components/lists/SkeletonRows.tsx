import { translate } from '~/i18n/translate';

/** The first page of a list is loading. */
export const SkeletonRows = () => (
  <div className="skeleton-rows" role="status" aria-label={translate.getTranslate('loading.title')}>
    <i />
    <i />
    <i />
  </div>
);
