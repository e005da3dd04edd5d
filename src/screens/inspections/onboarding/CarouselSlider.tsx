import Box from '@mui/material/Box';
import IconButton from '@mui/material/IconButton';
import useEmblaCarousel from 'embla-carousel-react';
import { Children, type ReactNode, useEffect, useEffectEvent } from 'react';
import { ArrowBackIcon, ArrowForwardIcon } from '~/components/icons/icons';
import { words } from '../words';

interface Props {
  selectedItem: number;
  onChangeSlide: (index: number) => void;
  children: ReactNode;
}

const DOT_PX = 8;

/** Shows one of its children at a time, to be swiped or stepped through. */
export function CarouselSlider({ selectedItem, onChangeSlide, children }: Props) {
  const [frame, carousel] = useEmblaCarousel({ startIndex: selectedItem });
  const select = useEffectEvent(() => onChangeSlide(carousel!.selectedScrollSnap()));
  useEffect(() => {
    const listener = () => select();
    carousel?.on('select', listener);
    return () => void carousel?.off('select', listener);
  }, [carousel]);

  const slides = Children.toArray(children);
  const hasNext = selectedItem < slides.length - 1;
  return (
    <>
      <Box ref={frame} sx={{ overflow: 'hidden' }}>
        <Box sx={{ display: 'flex' }}>
          {slides.map((slide, index) => (
            // The controls of the others must not take the focus.
            <Box key={index} inert={index !== selectedItem} sx={{ flex: '0 0 100%', minWidth: 0 }}>
              {slide}
            </Box>
          ))}
        </Box>
      </Box>
      <Box sx={{ display: 'grid', gridTemplateColumns: '48px 1fr 48px', alignItems: 'center', height: 48, mt: 'auto' }}>
        {selectedItem > 0 ? (
          <IconButton aria-label={words.text('onboarding.previous')} onClick={() => carousel?.scrollPrev()}>
            <ArrowBackIcon />
          </IconButton>
        ) : (
          <span />
        )}
        <Box aria-hidden sx={{ display: 'flex', justifyContent: 'center', gap: 1 }}>
          {slides.map((_, index) => (
            <Box
              key={index}
              sx={{
                width: DOT_PX,
                height: DOT_PX,
                borderRadius: '50%',
                bgcolor: index === selectedItem ? 'primary.main' : 'grey.300',
              }}
            />
          ))}
        </Box>
        {hasNext && (
          <IconButton aria-label={words.text('onboarding.next')} onClick={() => carousel?.scrollNext()}>
            <ArrowForwardIcon />
          </IconButton>
        )}
      </Box>
    </>
  );
}
