/*
 * Checks the bills together with their positions, from a job to its bill and on to the positions
 * of that bill. `restart` supplies the services of a newly started app, and `download` fills both
 * lists in one transaction. The same expectations are then applied to the app that downloaded and
 * to one that has to read from storage.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { BillOfQuantitiesPositionsZivadOervice } from '../bill-of-quantities-positions/bill-of-quantities-positions-zivad-oervice';
import { BillOfQuantitiesPositionsModule } from '../bill-of-quantities-positions/bill-of-quantities-positions.module';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { BillOfQuantitiesZivadOervice } from './bill-of-quantities-zivad-oervice';
import { BillOfQuantitiesModule } from './bill-of-quantities.module';
import { TestBed } from '@angular/core/testing';

/**
 * The download gives bill 31 no `secondaryId`; it has to be found all the same, because the lookup
 * compares `kezId` only.
 */
const BILL = { kezId: 31, secondaryId: 5, objRef: 'kez/BillOfQuantities' };
const JOB = { kezId: 500, objRef: 'kez/ServiceJob' };

describe('the bills of quantities', () => {
  let backend: Backend;
  let device: DataDevice;

  const restart = async () => {
    device.restart();
    return {
      bills: await device.get(BillOfQuantitiesZivadOervice),
      positions: await device.get(BillOfQuantitiesPositionsZivadOervice),
    };
  };
  type App = Awaited<ReturnType<typeof restart>>;

  // The transaction comes from the current `TestBed`, so the services passed in must be those of
  // the latest restart.
  const download = ({ bills, positions }: App) =>
    TestBed.inject(DbPersistenceService).transaction(async (within) => {
      await bills.clear(within);
      await positions.clear(within);
      // Bill 32 has no job and position 312 has no bill: the lookups must get past both.
      await bills.updateBillOfQuantities(
        [
          { id: 31, label: 'B31', servicejob: { id: 500 } },
          { id: 32, label: 'B32' },
        ],
        within,
      );
      await positions.updateBillOfQuantitiesPositions(
        [
          { id: 311, label: 'Excavate', boqposnr: '01.0010', amount: 12.5, billofquantities: { id: 31 } },
          { id: 312, label: 'Of no bill' },
        ],
        within,
      );
    });

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    device = new DataDevice(backend, [BillOfQuantitiesModule, BillOfQuantitiesPositionsModule]);
  });

  afterAll(() => backend.close());

  it('lead from a job to its positions, also after a restart', async () => {
    const app = await restart();
    await download(app);
    // The second download has to replace the first: if it added to it, there would be four
    // positions below instead of two.
    await download(app);
    // The array is complete before the loop begins, so the restart has already happened when the
    // first app is checked; that one answers from memory.
    for (const { bills, positions } of [app, await restart()]) {
      const bill = bills.getBillOfQuantityByServiceJobId(JOB);
      expect(bill).toBe(bills.getBillOfQuantityById(BILL));
      const listed = positions.getBillOfQuantitiesPositionsForBillOfQuantityId(bill?.id);
      expect(listed.map(({ boqPosNr, amount }) => [boqPosNr, amount])).toEqual([['01.0010', 12.5]]);
      expect(positions.billOfQuantitiesPositions$.value).toHaveLength(2);
      // An id without `kezId` must not match position 312, which has no bill, nor, on the next
      // line, bill 32, which has no job: comparing undefined with undefined would find them.
      expect(positions.getBillOfQuantitiesPositionsForBillOfQuantityId({ objRef: BILL.objRef })).toEqual([]);
      expect(bills.getBillOfQuantityByServiceJobId({ objRef: JOB.objRef })).toBeUndefined();
    }
  });
});
