import { busEvent, eventTable } from '../../eventTable';

/** An object that the user has picked in a 3-D model. */
export interface ForgeObject {
  /** The viewer's id of the object in its model. */
  id: number;
  name: string;
}

/** What the buttons of the open model viewer say to the form. */
export const ForgeEvents = eventTable('forge', {
  onSelectObject: busEvent<[picked: readonly ForgeObject[]]>(),
  /** Highlights what has been picked so far, or ends that. */
  onShowObjects: busEvent<[isShown: boolean]>(),
});
