import type { ServiceIdentifier } from 'inversify';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { trackAction } from '~/kernel/ports/trackAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { AnalyticsEvents } from '~/vocabulary/AnalyticsEvents';
import type { InspectionRequestDialogPresenter } from '../edit/InspectionRequestDialogPresenter';

/** The argument of the address that names the open request. */
export const INSPECTION_REQUEST_ID = 'scheduleId';

const getLinkedId = () => RouteCommander.getKey(INSPECTION_REQUEST_ID);

function setLinkedId(id: string | undefined): void {
  const others = Route.getSubKeys().filter((argument) => !argument.startsWith(`${INSPECTION_REQUEST_ID}=`));
  Route.replaceArgs([...others, ...(id ? [`${INSPECTION_REQUEST_ID}=${id}`] : [])].join('/'));
}

/** The request that is open over the list. The address names it, so that a reload or a link opens it again. */
export class OpenRequest {
  declare readonly dialog: InspectionRequestDialogPresenter;

  constructor(private readonly onOpen: () => void) {}

  onClickInspectionRequestCard = async (id: string): Promise<void> => {
    const { dialog } = this;
    this.onOpen();
    setLinkedId(id);
    const onClose = () => {
      if (getLinkedId() === id) setLinkedId(undefined);
      // A link to another request has waited until the user was ready with this one.
      else setTimeout(() => dialog.isOpening || this.followAddress());
    };
    await dialog.showModal({ id, onClose });
    const { item } = dialog;
    if (item?.id !== id) return;
    const isParticipant = [item.owner, ...item.reviewers].some((userId) => userId && CurrentUser.itsMe(userId));
    trackAction(AnalyticsEvents.RequestOpened, { by_participant: isParticipant });
  };

  /** The address may change while the list is shown. */
  followAddress(): void {
    const id = getLinkedId();
    if (!id) return;
    const { isOpen, item, hasChanges } = this.dialog;
    // What the user has changed in an open dialog must not be lost.
    const staysOpen = isOpen && (item?.id === id || hasChanges);
    if (!staysOpen) void this.onClickInspectionRequestCard(id);
  }
}

lazyInject(
  OpenRequest.prototype,
  'dialog',
  InspectionRequestDiType.InspectionRequestDialogPresenter as ServiceIdentifier<InspectionRequestDialogPresenter>,
);
