import { Injectable } from '@angular/core';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';

export interface StoredDynFormData {
  /** The values by field name. */
  formData: Record<string, unknown>;
}

/** The forms that the server defines, and what the user filled in: nothing until there are screens for them. */
@Injectable({ providedIn: 'root', useFactory: () => ({ getSpecificDynFormDataFor: async () => undefined }) })
export abstract class DynFormsService {
  /** A fresh copy of what is stored. The mode "lastfinished" asks for the latest finished one. */
  abstract getSpecificDynFormDataFor(
    dynFormId: KEZObjectId,
    obj: KEZObject,
    objRef: string | undefined,
    mode: string,
  ): Promise<StoredDynFormData | undefined>;
}
