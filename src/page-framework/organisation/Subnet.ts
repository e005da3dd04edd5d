import { makeSubnet } from './makeSubnet';

/** The organisation in use. */
export const Subnet = makeSubnet();
