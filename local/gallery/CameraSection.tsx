import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { observable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { NativeFilePathConverter } from '~/kernel/device/files/NativeFilePathConverter';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { type TakenPhoto, takePhoto } from '~/screens/documents/camera/takePhoto';
import { Page } from './components/Page';
import { t } from './t';
import { useAppState } from './useAppState';

/** Outlives this page, which the camera's page replaces. Null when the user has taken none. */
const photo = observable.box<string | null>();

function show(taken?: TakenPhoto): void {
  const shown = typeof taken === 'string' ? NativeFilePathConverter.convert(taken) : taken?.toDataURL('image/jpeg');
  runInAction(() => photo.set(shown ?? null));
}

const pickImage = () =>
  PageInstanceStorage.requirePage('camera').showSelectImageFile((picked) => show(picked.path || picked.photo));

/** Asks for a photo as the screens do, or for a picture of the phone, and shows it. */
export const CameraSection = observer(() => {
  useAppState();
  return (
    <Page title={t('Камера', 'Camera')}>
      <Button variant="outlined" onClick={async () => show(await takePhoto())}>
        {t('Снять на камеру', 'Use the camera')}
      </Button>{' '}
      <Button variant="outlined" onClick={pickImage}>
        {t('Выбрать снимок', 'Pick a picture')}
      </Button>
      {photo.get() === null && <p>{t('Снимка нет', 'No photo was taken')}</p>}
      {photo.get() && (
        <Box
          component="img"
          src={photo.get()!}
          alt={t('Снимок', 'The photo')}
          sx={{ display: 'block', width: 300, mt: 2 }}
        />
      )}
    </Page>
  );
});
