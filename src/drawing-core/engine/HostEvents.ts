import { busEvent } from '~/vocabulary/eventTable';
import type { PromptRequest } from '../editor/FenpointPromptEventSender';
import type { BasePartClass } from '../parts/BasePartClass';
import type { TooltipFigure } from './EngineEvents';

/** The events that every engine raises for hosts: `api.on(HostEvents.drawEnd, listener)`. */
export const HostEvents = {
  drawEnd: busEvent('design-drawend'),
  addedNewElement: busEvent<[parts: readonly BasePartClass[]]>('design-added-new-element'),
  /** The list is emptied after the delivery. */
  removedElement: busEvent<[parts: readonly BasePartClass[]]>('design-removed-element'),
  selectionChanged: busEvent('sm-changed'),
  domReady: busEvent('system-dom-ready'),
  hovered: busEvent<[parts: readonly BasePartClass[]]>('hm-hovered'),
  hold: busEvent('mouse-hold'),
  dblTap: busEvent('mouse-dbl-tap'),
  tapEnd: busEvent<[event: PointerEvent]>('mouse-tap-end'),
  start: busEvent('system-start'),
  stop: busEvent('system-stop'),
  toolSelect: busEvent<[toolName: string]>('editor-toolbox-tool-select'),
  toolNotSelected: busEvent<[toolName: string]>('editor-toolbox-tool-not-selected'),
  tooltipDraw: busEvent<[figure: TooltipFigure]>('tooltip-on-draw'),
  /** The text tool needs its text. */
  textPrompt: busEvent<[request: PromptRequest]>('anno-text-onpromt'),
  /** The host raises this synchronously to say that it will ask for the text. It is the request's `catchEv`. */
  textPromptCaught: busEvent('anno-text-onpromt-catched'),
} as const;
