/*
 * Turns what the user enters into the record of a new job, without storing it. Contact and
 * position come from the branch, while an address that the user enters goes before the branch's;
 * join tells whether there is one.
 */
import type { Branch } from '../../_model/branch';
import { ServicejobDto, ServicejobStatus } from '../../_model/servicejob';
import type { ServicejobCreateDto } from './servicejobs.service';

/** The record of a job that the user creates, with what is known of the branch at which it is done. */
export function newServicejob(entered: ServicejobCreateDto, branch: Branch | undefined): ServicejobDto {
  // The name falls back to empty text so that the label never reads 'undefined'. 'A1' and 'Own'
  // give the label 'A1 Own'; without an accounting number the name stands alone.
  const { accountingnumber, appaccountingnumber, name = '', description, customername } = entered;
  return {
    label: accountingnumber ? `${accountingnumber} ${name}` : name,
    description,
    accountingnumber,
    appaccountingnumber,
    name,
    status: ServicejobStatus.STATUS_CREATED,
    validpersonstring: branch?.defaultperson?.label,
    validphonenumber: branch?.validPhone,
    validmail: branch?.defaultpersonemail,
    validlatitude: branch?.validlatitude,
    validlongitude: branch?.validlongitude,
    validmatchingradius: branch?.validmatchingradius,
    branch: { id: branch?.id.kezId, label: branch?.displayLabel },
    location: branch && { id: branch.location.id.kezId, label: branch.location.label },
    branchname: branch?.name,
    createdtstamp: Date.now(),
    geodataisaddresspreciseormanual: false,
    geodataismanual: false,
    ispermanentjob: false,
    fullstreet: join(entered.street, entered.streetnumber) ?? branch?.fullstreet,
    pcdecity: join(entered.zipcode, entered.place) ?? branch?.pcdecity,
    validcustomername: customername,
  };
}

/** Nothing when both are absent. */
function join(first: string | number | undefined, second: string | number | undefined): string | undefined {
  // One part is enough to replace the address of the branch. Only undefined counts as absent, so
  // empty text replaces it too.
  return first === undefined && second === undefined ? undefined : `${first ?? ''} ${second ?? ''}`;
}
