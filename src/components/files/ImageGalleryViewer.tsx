import { useTheme } from '@mui/material/styles';
import Lightbox from 'yet-another-react-lightbox';
import Captions from 'yet-another-react-lightbox/plugins/captions';
import 'yet-another-react-lightbox/plugins/captions.css';
import 'yet-another-react-lightbox/styles.css';
import { translate } from '~/i18n/translate';
import { useCloseOnBack } from '../root/useCloseOnBack';
import { useCloseWithPage } from '../root/useCloseWithPage';

export interface GalleryImage {
  name: string;
  url: string;
}

interface Props {
  images: readonly GalleryImage[];
  imageIndex?: number;
  onClose: () => void;
}

const noButton = () => null;

/** Pictures over the whole window, one at a time. After the last comes the first. */
export const ImageGalleryViewer = ({ images, imageIndex = 0, onClose }: Props) => {
  useCloseOnBack(true, onClose);
  useCloseWithPage(true, onClose);
  return (
    <Lightbox
      open
      index={imageIndex}
      close={onClose}
      plugins={[Captions]}
      slides={images.map(({ name, url }) => ({ src: url, alt: name, title: name }))}
      labels={{
        Close: translate.getTranslate('controls.close'),
        Previous: translate.getTranslate('controls.previous'),
        Next: translate.getTranslate('controls.next'),
      }}
      render={images.length < 2 ? { buttonPrev: noButton, buttonNext: noButton } : undefined}
      // As high as the dialogs, of which the later one is on top.
      styles={{ root: { zIndex: useTheme().zIndex.modal } }}
    />
  );
};
