import { idOf } from './idOf.ts';

/** Who can log in to the sample. These passwords protect nothing but made-up data. */
export const accounts = [
  { email: 'admin@stroygrad.example', password: 'Admin-2024!', role: 'administrator' },
  { email: 'orlova@stroygrad.example', password: 'Orlova-2024!', role: 'site manager' },
  { email: 'petrov@monolit.example', password: 'Petrov-2024!', role: "contractor's foreman" },
  { email: 'clarke@inspect.example', password: 'Clarke-2024!', role: 'inspector: reads, works on issues' },
  { email: 'nair@northquay.example', password: 'Nair-2024!', role: "contractor's electrical supervisor" },
  { email: 'guest@stroygrad.example', password: 'Guest-2024!', role: 'hardly any rights' },
].map((account) => ({ ...account, id: idOf(account.email) }));
