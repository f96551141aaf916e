import { FORM } from './forms.ts';

/** What users must have done before the app lets them end something; "hard" leaves no way round. */
export const requiredUserActions = [
  { level: 'END_SERVICEJOB', type: 'photodoc', restriction: 'soft', params: {} },
  {
    level: 'END_TOUR',
    type: 'toureachdayform',
    restriction: 'soft',
    params: { formid: FORM.vehicleCheck, objRef: 'kez/Tour' },
  },
];
