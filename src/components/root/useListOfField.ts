import { useState } from 'react';
import { useCloseOnBack } from './useCloseOnBack';
import { useCloseWithPage } from './useCloseWithPage';

/** Props for a field whose list opens below it. The list closes when the user steps back or leaves the page. */
export function useListOfField(): { open: boolean; onOpen: () => void; onClose: () => void } {
  const [open, setOpen] = useState(false);
  const onClose = () => setOpen(false);
  useCloseOnBack(open, onClose);
  useCloseWithPage(open, onClose);
  return { open, onOpen: () => setOpen(true), onClose };
}
