import { format } from 'date-fns';
import { numberList } from '../_util/functions/number-list';
import { isValueSet } from '../_util/functions/values';
import { isTrue, member, readOnly, referenceMember, withDatabagProperties } from './databag-properties';
import { Databag, KEZObject } from './kez-object';
import { objectId, ServerRecordOf } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';
import { applyLocalStatus, LocalStatus } from './local-status';
import { reference, referenceWithId } from './reference';

/** From `STATUS_FINISHED` up a job counts as finished. */
export enum ServicejobStatus {
  STATUS_CREATED = 10,
  STATUS_ASSIGNED = 15,
  STATUS_ACCEPTED = 20,
  STATUS_REJECTED = 21,
  STATUS_IN_PROGRESS = 30,
  STATUS_SUSPENDED = 31,
  STATUS_WAITING = 32,
  STATUS_FINISHED = 40,
  STATUS_ILC_OPENED_SENDER = 70,
  STATUS_ILC_SEALED = 71,
  STATUS_ILC_OPENED_RECEIVER = 72,
}

/** What the device knows better than the next download: properties of `Servicejob`, in the order of their storage. */
export const SERVICEJOB_LOCALSTATUS_ATTRIBUTES = [
  'status',
  'customerReceipt',
  'merchantReceipt',
  'paidAmtCard',
  'paidAmtCash',
  'cardType',
  'begunCardPayment',
] as const;

export type ServicejobDto = Omit<ServerRecordOf<Servicejob>, 'keywordlist'> & {
  /** Joined by ",". */
  keywordlist?: string | null | undefined;
};

const amount = (stored: unknown) => (stored ?? 0) as number;

/** Work at a customer's site, planned by the back end or created on this device. */
export class Servicejob extends withDatabagProperties({
  /** The delivery window. */
  arrivalEarliest: readOnly(member<number>('arrivalearliest')),
  arrivalLatest: readOnly(member<number>('arrivallatest')),
  arrivalAlternativeEarliest: readOnly(member<number>('arrivalalternativeearliest')),
  arrivalAlternativeLatest: readOnly(member<number>('arrivalalternativelatest')),
  alternativContactPerson: readOnly(member<string>('alternativcontactperson')),
  editorInfo: readOnly(member<string>('editorinfo')),
  /** Pays cash; others get an invoice. */
  cashing: readOnly(member('cashing', isTrue)),
  isReturnTransportType: readOnly(member('isreturntransporttype', isTrue)),
  projectNumber: readOnly(member<string>('projectnumber')),
  /** Came with a deficiency ticket: the job is not the user's own. */
  loadedByDeficiencyTicket: readOnly(member('loadedbydeficiencyticket', isTrue)),
  requiredDynFormIds: readOnly(member('requireddynformids', numberList)),
  requiredAtLeastOneDynFormIds: readOnly(member('requiredatleastonedynformids', numberList)),
  /** In days. */
  requiredDynFormsMaxAge: readOnly(member('requireddynformsmaxage', amount)),
  customeraccountingnumber: readOnly(member<string>('customeraccountingnumber')),
  toPayAmt: readOnly(member('topayamt', amount)),
  paidAmt: member('paidamt', amount),
  paidAmtCash: member('paidamtcash', amount),
  paidAmtCard: member('paidamtcard', amount),
  /** The amount for which a terminal was asked that has not answered yet. */
  begunCardPayment: member<number>('beguncardpayment'),
  paymentRef: readOnly(member<string>('paymentref')),
  merchantReceipt: member<string>('paymentmerchantreceiptstring'),
  customerReceipt: member<string>('paymentcustomerreceiptstring'),
  cardType: member<string>('cardtype'),
  servicejobtype: readOnly(referenceMember('servicejobtype', 'kez/ServiceJobType', referenceWithId)),
  billOfQuantity: readOnly(
    referenceMember('billofquantitiestemplatevalid', 'kez/BillOfQuantities', referenceWithId),
  ),
}) {
  keywordlist: string[];
  description?: string;
  priority?: number;
  private currentStatus?: ServicejobStatus;
  /** The contact at the site. */
  validpersonstring?: string;
  contactinfo?: string;
  validphonenumber?: string;
  validmail?: string;
  validlatitude?: number;
  validlongitude?: number;
  /** Radius within which a position counts as at the site. */
  validmatchingradius?: number;
  employee?: KEZObject;
  equipment?: KEZObject;
  /** The customer's site. */
  branch?: KEZObject;
  customerbranch?: KEZObject;
  recipientbranch?: KEZObject;
  location?: KEZObject;
  /** Postal code and town. */
  pcdecity?: string;
  fullstreet?: string;
  /** The back end's job number. */
  accountingnumber?: string;
  name?: string;
  projsupervisor?: KEZObject;
  supervisor?: KEZObject;
  plannedtime?: number;
  additionalinfotext?: string;
  branchname?: string;
  branchfullstreet?: string;
  branchcity?: string;
  createdtstamp?: number;
  geodataisaddresspreciseormanual?: boolean;
  geodataismanual?: boolean;
  /** The job number that the device gave to a job created on it. */
  appaccountingnumber?: string;
  validcustomername?: string;
  ispermanentjob?: boolean;
  /** The place within its tour. */
  tourordernumber?: number;
  tour?: KEZObject;
  tourStop?: KEZObject;
  /** Which photos are asked for. */
  tagtemplatevalid?: KEZObject;
  /** Came with a ticket before the last download of the jobs. The next download of the tickets may drop it. */
  isFromEarlierTickets?: boolean;

  private constructor(dto: ServicejobDto, labelFormatSettings: LabelFormatSettings | undefined) {
    super(objectId(dto, 'kez/ServiceJob'), dto.label, labelFormatSettings ?? LABEL_ONLY);
    this.keywordlist = dto.keywordlist ? dto.keywordlist.split(',') : [];
    this.description = dto.description;
    this.priority = dto.priority;
    this.currentStatus = dto.status;
    this.validpersonstring = dto.validpersonstring;
    this.contactinfo = dto.contactinfo;
    this.validphonenumber = dto.validphonenumber;
    this.validmail = dto.validmail;
    this.validlatitude = dto.validlatitude;
    this.validlongitude = dto.validlongitude;
    this.validmatchingradius = dto.validmatchingradius;
    this.employee = reference(dto.employee, 'kez/Employee');
    this.equipment = reference(dto.equipment, 'kez/Equipment');
    this.branch = reference(dto.branch, 'kez/Branch');
    this.customerbranch = reference(dto.customerbranch, 'kez/Branch');
    this.recipientbranch = reference(dto.recipientbranch, 'kez/Branch');
    this.location = reference(dto.location, 'kez/Location');
    this.pcdecity = dto.pcdecity;
    this.fullstreet = dto.fullstreet;
    this.accountingnumber = dto.accountingnumber;
    this.name = dto.name;
    this.projsupervisor = reference(dto.projsupervisor, 'kez/Employee');
    this.supervisor = reference(dto.supervisor, 'kez/Employee');
    this.plannedtime = dto.plannedtime;
    this.additionalinfotext = dto.additionalinfotext;
    this.branchname = dto.branchname;
    this.branchfullstreet = dto.branchfullstreet;
    this.branchcity = dto.branchcity;
    this.createdtstamp = dto.createdtstamp;
    this.geodataisaddresspreciseormanual = isTrue(dto.geodataisaddresspreciseormanual);
    this.geodataismanual = isTrue(dto.geodataismanual);
    this.appaccountingnumber = dto.appaccountingnumber;
    this.validcustomername = dto.validcustomername;
    this.ispermanentjob = isTrue(dto.ispermanentjob);
    this.tourordernumber = dto.tourordernumber;
    this.tour = reference(dto.tour, 'kez/Tour');
    this.tourStop = reference(dto.tourstop, 'kez/TourStop');
    this.tagtemplatevalid = reference(dto.tagtemplatevalid, 'kez/TagTemplate');
  }

  static fromDto(
    dto: ServicejobDto,
    localStatus?: LocalStatus,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): Servicejob {
    const job = new Servicejob(dto, labelFormatSettings).withDatabag(databag ?? dto);
    return applyLocalStatus(job, SERVICEJOB_LOCALSTATUS_ATTRIBUTES, localStatus);
  }

  get status(): ServicejobStatus | undefined {
    return this.currentStatus;
  }

  set status(status: ServicejobStatus | undefined) {
    this.currentStatus = status;
    this.setValueInDatabag('status', status);
  }

  get isJobFinished(): boolean {
    return (this.status ?? 0) >= ServicejobStatus.STATUS_FINISHED;
  }

  get cashingTranslationKey(): string {
    return `PAGE.SERVICEJOB-DETAIL.CASHINGCODE.${this.cashing ? 'CASH' : 'CREDIT'}`;
  }

  /** The number that the user corrected goes before those of the back end. */
  get phoneNumberParsed(): string | undefined {
    const [number] = ['phonenumber_kezapp', 'phonenumberparsed', 'validphonenumber']
      .map((key) => this.getValueFromDatabag(key))
      .filter(isValueSet);
    return number as string | undefined;
  }

  get leadingBranch(): KEZObject | undefined {
    return isValueSet(this.recipientbranch?.id.kezId) ? this.recipientbranch : this.branch;
  }

  get paidDiff(): number {
    return this.toPayAmt - this.paidAmtCash - this.paidAmtCard;
  }

  get phonenumber(): string | undefined {
    return this.validphonenumber;
  }

  get mail(): string | undefined {
    return this.validmail;
  }

  override getSecondaryKey(): string | undefined {
    return this.accountingnumber || this.appaccountingnumber;
  }

  /** Takes values that the user entered. A status among them changes only the data bag. */
  override updateObject(updateMap: ReadonlyMap<string, unknown> | undefined): void {
    updateMap?.forEach((value, key) => {
      const property = UPDATED_PROPERTIES.get(key);
      if (!property) return;
      Object.assign(this, { [property]: value });
      if (property !== 'validphonenumber') return;
      this.setValueInDatabag('phonenumber_kezapp', value);
      this.setValueInDatabag('phonenumberparsed', value);
    });
    super.updateObject(updateMap);
  }

  /** "08:00 - 10:30" */
  calculateDeliveryWindow(): string | undefined {
    return formatTimeWindow(this.arrivalEarliest, this.arrivalLatest);
  }

  calculateAlternativeDeliveryWindow(): string | undefined {
    return formatTimeWindow(this.arrivalAlternativeEarliest, this.arrivalAlternativeLatest);
  }
}

/** Nothing unless both ends are set. */
export function formatTimeWindow(
  earliest: number | undefined,
  latest: number | undefined,
): string | undefined {
  return earliest && latest ? `${format(earliest, 'HH:mm')} - ${format(latest, 'HH:mm')}` : undefined;
}

/** The key of an entered value to the property that takes it, besides the data bag. */
const UPDATED_PROPERTIES: ReadonlyMap<string, keyof Servicejob> = new Map<string, keyof Servicejob>([
  ...(
    [
      'validpersonstring',
      'contactinfo',
      'validphonenumber',
      'validlatitude',
      'validlongitude',
      'validmatchingradius',
      'accountingnumber',
      'name',
      'plannedtime',
      'additionalinfotext',
      'branchname',
      'branchfullstreet',
      'createdtstamp',
      'pcdecity',
      'fullstreet',
      'appaccountingnumber',
      'validcustomername',
      'tourordernumber',
    ] as const
  ).map((key) => [key, key] as const),
  ['phonenumber', 'validphonenumber'],
  ['mail', 'validmail'],
  ['email', 'validmail'],
]);
