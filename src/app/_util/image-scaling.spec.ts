/*
 * Runs the scaling against a fake worker that answers later, in upper case, and records how many
 * tasks overlap.
 */
import { resizeBase64EncodedImage, type ScalingTask } from './image-scaling';

let running = 0;
let most = 0;

/** There is none here. */
class TestWorker {
  onmessage?: (event: { data: object }) => void;
  terminate = () => {};
  postMessage = ({ base64 }: ScalingTask) => {
    // Counted up here and down in the timer: without the lock all three would start first, giving
    // 3.
    most = Math.max(most, ++running);
    setTimeout(() => {
      running--;
      this.onmessage?.({ data: { scaled: base64.toUpperCase() } });
    });
  };
}

afterEach(() => vi.unstubAllGlobals());

it('scales one photo at a time: each takes much of the memory', async () => {
  vi.stubGlobal('Worker', TestWorker);
  const scaled = ['a', 'b', 'c'].map((photo) => resizeBase64EncodedImage(photo, 9, 9));
  expect([await Promise.all(scaled), most]).toEqual([['A', 'B', 'C'], 1]);
});
