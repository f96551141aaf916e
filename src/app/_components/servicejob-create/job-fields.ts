import type { ServicejobCreateDto } from '../../_services/servicejobs/servicejobs.service';

/** The job's number is given to it when it is created. */
export type EnteredServicejob = Omit<ServicejobCreateDto, 'appaccountingnumber'>;

export interface JobField {
  /** As the server's masks call it. */
  identifier: string;
  /** The last part of its label's key. */
  label: string;
  /** What it changes. */
  key: keyof EnteredServicejob;
  control: 'text' | 'lines' | 'number' | 'branch' | 'result';
}

const name: JobField = { identifier: 'name', label: 'NAME', key: 'name', control: 'text' };
const customer: JobField = {
  identifier: 'branchname',
  label: 'BRANCHNAME',
  key: 'customername',
  control: 'text',
};
const street: JobField = { identifier: 'street', label: 'STREET', key: 'street', control: 'text' };
const streetNumber: JobField = {
  identifier: 'streetnumber',
  label: 'STREETNUMBER',
  key: 'streetnumber',
  control: 'number',
};
const zipCode: JobField = { identifier: 'zipcode', label: 'ZIPCODE', key: 'zipcode', control: 'number' };
const place: JobField = { identifier: 'place', label: 'PLACE', key: 'place', control: 'text' };

export const ALL_FIELDS: readonly JobField[] = [
  { identifier: 'accountingnumber', label: 'ACCOUNTINGNUMBER', key: 'accountingnumber', control: 'text' },
  name,
  { identifier: 'description', label: 'DESCRIPTION', key: 'description', control: 'lines' },
  customer,
  { identifier: 'branchselect', label: 'BRANCH', key: 'customername', control: 'branch' },
  street,
  streetNumber,
  zipCode,
  place,
];

/** The name is made of the address. */
export const ADDRESS_FIELDS: readonly JobField[] = [
  { ...name, control: 'result' },
  customer,
  street,
  { ...streetNumber, control: 'text' },
  zipCode,
  place,
];
