import { isTrue, member, readOnly, referenceMember, withDatabagProperties } from './databag-properties';
import { Databag, KEZObject } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { objectId, ServerRecordOf } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';
import { reference, requiredReference } from './reference';

/** A customer site, the place where jobs are done. */
export class Branch extends withDatabagProperties({
  branchType: referenceMember('branchtype', 'kez/BranchTyp'),
  /** Street and house number. */
  fullstreet: readOnly(member<string>('fullstreet')),
  /** Postal code and town. */
  pcdecity: readOnly(member<string>('pcdecity')),
}) {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    labelFormatSettings: LabelFormatSettings | undefined,
    public oin: string | undefined,
    /** The contact person. One read back from the device may be a reference without id. */
    public defaultperson: KEZObject | undefined,
    public defaultpersonphone: string | undefined,
    public defaultpersonprimaryphone: string | undefined,
    public defaultpersonmobile: string | undefined,
    public defaultpersonemail: string | undefined,
    public defaultpersonfax: string | undefined,
    public location: KEZObject,
    public customerid: number | undefined,
    public inetaddress: string | undefined,
    /** Radius within which a position counts as at the site. */
    public validmatchingradius: number | undefined,
    /** The id in the customer's own system. */
    public extid: string | undefined,
    public validlongitude: number | undefined,
    public validlatitude: number | undefined,
    public email: string | undefined,
    public geodataisaddresspreciseormanual: boolean,
    public geodataismanual: boolean,
    public name: string | undefined,
    public shortname: string | undefined,
    public phone: string | undefined,
    public fax: string | undefined,
  ) {
    super(id, label, labelFormatSettings ?? LABEL_ONLY);
  }

  static fromDto(
    dto: ServerRecordOf<Branch>,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): Branch {
    return new Branch(
      objectId(dto, 'kez/Branch'),
      dto.label,
      labelFormatSettings,
      dto.oin,
      reference(dto.defaultperson, 'kez/Employee'),
      dto.defaultpersonphone,
      dto.defaultpersonprimaryphone,
      dto.defaultpersonmobile,
      dto.defaultpersonemail,
      dto.defaultpersonfax,
      requiredReference(dto.location, 'kez/Location', `branch ${dto.id}`),
      dto.customerid,
      dto.inetaddress,
      dto.validmatchingradius,
      dto.extid,
      dto.validlongitude,
      dto.validlatitude,
      dto.email,
      isTrue(dto.geodataisaddresspreciseormanual),
      isTrue(dto.geodataismanual),
      dto.name,
      dto.shortname,
      dto.phone,
      dto.fax,
    ).withDatabag(databag ?? dto);
  }

  /** An empty mobile number counts as one; only an absent one gives way to the landline. */
  get validPhone(): string | undefined {
    return this.defaultpersonmobile ?? this.defaultpersonphone;
  }
}
