import Box from '@mui/material/Box';
import FormHelperText from '@mui/material/FormHelperText';
import Typography from '@mui/material/Typography';
import { type Choice, RadioOrButtonGroup } from '~/components/RadioOrButtonGroup';
import type { FormFieldProps } from '../FormFieldProps';

type Answer = Choice['value'];
type Answers = Readonly<Record<string, Answer | null>>;

interface Checklist {
  groups?: readonly { id: string; name?: string; items?: readonly { id: string; name?: string }[] }[];
  /** The answers, the same for every point. */
  variants?: readonly { id: Answer; name: string; color?: string }[];
}

/** On a phone, three answers up to this length fit side by side, and dozens of points need no long way. */
const SHORT_ANSWER = 10;

const LIST = { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 2 };

/** Points to check, each answered with one press. A second press takes the answer back. */
export function ChecklistField(props: FormFieldProps<Answers>) {
  const { schema, formData: answers = {}, idSchema, disabled, rawErrors, helperText, onChange, onBlur } = props;
  const { groups = [], variants = [] } = schema as Checklist;
  const isShort = variants.length <= 3 && variants.every(({ name }) => name.length <= SHORT_ANSWER);
  const choices = variants.map(({ id, name, color }) => ({ value: id, label: name, color }));

  async function setStatus(point: string, answer: Answer): Promise<void> {
    const { [point]: former, ...others } = answers;
    const next = former === answer ? others : { ...others, [point]: answer };
    await onChange(next);
    onBlur(idSchema.$id, next);
  }

  return (
    <Box sx={LIST}>
      {groups.map((group) => (
        <Box key={group.id} role="group" aria-label={group.name} sx={LIST}>
          <Typography variant="subtitle1" component="h3">
            {group.name}
          </Typography>
          {group.items?.map(({ id, name }) => {
            const point = `${group.id}.${id}`;
            return (
              <RadioOrButtonGroup
                key={id}
                id={`${idSchema.$id}-${point}`}
                variant="button"
                inline={isShort}
                label={name}
                value={answers[point]}
                enumOptions={choices}
                disabled={disabled}
                onChange={(answer) => setStatus(point, answer!)}
              />
            );
          })}
        </Box>
      ))}
      {helperText && <FormHelperText error={Boolean(rawErrors?.length)}>{helperText}</FormHelperText>}
    </Box>
  );
}
