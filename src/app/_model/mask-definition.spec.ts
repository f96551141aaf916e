/*
 * Checks how the masks of the server and the built-in ones combine, for a whole view and for a
 * single field. Whole views are merged field by field into copies, whereas single lookups read the
 * server's data alone. Both translate older field names by object type first, and both try the
 * mask of a subtype before that of the plain view.
 */
import { DEFAULT_MASK_DEFINITIONS } from './default-mask-definitions';
import { MaskDefinition } from './mask-definition';

describe('the mask of a view', () => {
  it('has the fields of the server, completed by the built-in settings', () => {
    const masks = new MaskDefinition({
      servicejobdetail: {
        mail: { visible: true },
        validphonenumber: { visible: true, order: 1, appremapping: 'other', customaction: 'ISMAIL' },
        custom1: { visible: true },
      },
    });
    // "mail" is renamed to "validmail" before its defaults are looked up. The server's order 1 and
    // its custom action win, but the built-in appremapping replaces "other". Settings that neither
    // side has end up undefined, which toEqual ignores, so custom1 matches with "visible" alone.
    const expected = {
      validmail: { visible: true, order: 9, labelremapping: 'email', customaction: 'ISMAIL' },
      validphonenumber: {
        visible: true,
        order: 1,
        appremapping: 'phoneNumberParsed',
        labelremapping: 'phonenumber',
        customaction: 'ISMAIL',
      },
      custom1: { visible: true },
    };
    expect(masks.getFieldMasks('servicejobdetail', 'kez/ServiceJob')).toEqual(expected);
    // The server has no "servicejobdetail_searchresult", so its plain mask is used.
    expect(masks.getFieldMasks('servicejobdetail', 'kez/ServiceJob', 'searchresult')).toEqual(expected);
    // Single fields go on showing what the server set.
    expect(masks.getFieldMask('servicejobdetail', 'validphonenumber')?.appremapping).toBe('other');
    expect(masks.getFieldIdentifierOrder('servicejobdetail', 'custom1')).toBeUndefined();
  });

  // Without server data the built-in mask is returned; a view that has neither gives undefined.
  it('is the built-in one where the server has none', () => {
    const masks = new MaskDefinition(undefined);
    expect(masks.getFieldMasks('branchdetail', 'kez/Branch')).toEqual(
      DEFAULT_MASK_DEFINITIONS['branchdetail'],
    );
    expect(masks.getFieldMasks('tourstopdetail', 'kez/TourStop')).toBeUndefined();
  });

  it('has the server’s fields as they are where there is no built-in one', () => {
    const tourstopdetail = { address: { visible: true, order: 2 } };
    expect(new MaskDefinition({ tourstopdetail }).getFieldMasks('tourstopdetail', 'kez/TourStop')).toEqual(
      tourstopdetail,
    );
  });
});

describe('a single field', () => {
  const masks = new MaskDefinition({
    view: { shown: { visible: 'true', order: 3 }, unset: { order: 3 }, hidden: { visible: false, order: 4 } },
    view_sub: { other: { visible: true, order: 1 } },
    branchdetail: { defaultpersonemail: { visible: true, order: 5 } },
  });

  // A field missing from an existing mask is hidden, while a view without a mask shows it. An
  // order is withheld if "visible" is unset, yet kept for a hidden field, hence the 4. In
  // "view_sub" the missing "shown" yields an empty mask, not undefined, and that stops the
  // fallback to "view".
  it.each([
    ['view', 'shown', undefined, true, 3],
    ['view', 'unset', undefined, false, undefined],
    ['view', 'hidden', undefined, false, 4],
    ['view', 'missing', undefined, false, undefined],
    ['unknown', 'missing', undefined, true, undefined],
    ['view', 'shown', 'nosuchsubtype', true, 3],
    // The mask of the subtype stands for itself, without falling back field by field.
    ['view', 'shown', 'sub', false, undefined],
  ])('%s.%s of the subtype %s is visible: %s, at %s', (view, field, subtype, visible, order) => {
    expect(masks.isFieldIdentifierVisible(view, field, undefined, subtype)).toBe(visible);
    expect(masks.getFieldIdentifierOrder(view, field, undefined, subtype)).toBe(order);
  });

  // The older name is mapped to "defaultpersonemail" for a branch. For a tour stop it stays as it
  // is and finds no field.
  it('answers to its older name', () => {
    expect(masks.getFieldIdentifierOrder('branchdetail', 'contactpersonmail', 'kez/Branch')).toBe(5);
    expect(
      masks.getFieldIdentifierOrder('branchdetail', 'contactpersonmail', 'kez/TourStop'),
    ).toBeUndefined();
  });
});
