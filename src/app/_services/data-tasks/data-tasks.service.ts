import type { PositionLog } from '../../_model/position-log';

export interface DataTaskAnswer {
  /** The member of the form's data that receives the value. */
  key: string;
  value: unknown;
}

/** Work that a form asks for to fill some of its fields before the user sees them. */
export abstract class DataTasksService {
  /** Null when no user is signed in or the position is not known. */
  abstract getCarPosition(carId: number): Promise<PositionLog | null>;
  /** Nothing for a mode that is no data task. */
  abstract getDataTask(mode: string, params: string[]): Promise<DataTaskAnswer | undefined>;
}
