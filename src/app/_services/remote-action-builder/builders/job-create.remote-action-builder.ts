/*
 * Turns the input for a new job into a queued request, renaming its fields to the short names that
 * the endpoint takes. The action is both cachable and fifo, and a GPS step adds the position.
 */
import type { ServicejobCreateDto } from '../../servicejobs/servicejobs.service';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';

/** Tells the back end of a job that the user created. */
export class JobCreateRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(context: RemoteActionBuilderContext, job: ServicejobCreateDto) {
    // The long label puts the accounting number before the name: "A7" and "Roof" give "A7 - Roof".
    // Without a number it is just "Roof", and a missing name adds nothing.
    super(
      context,
      {
        endpoint: 'jobcreation',
        data: {
          accnumber: job.appaccountingnumber,
          name: job.name,
          desc: job.description,
          street: job.street,
          streetnr: job.streetnumber,
          pcde: job.zipcode,
          city: job.place,
          customername: job.customername,
          branchid: job.branchid,
        },
        cachable: true,
        fifo: true,
        shortLabel: 'PAGE.DAYPROTOCOL.JOBCREATE.RA.SHORT',
        shortLabelTranslate: true,
        longLabel: (job.accountingnumber ? `${job.accountingnumber} - ` : '') + (job.name ?? ''),
        longLabelTranslate: false,
      },
      [new GpsRemoteActionBuilderServiceStep(context)],
    );
  }
}
