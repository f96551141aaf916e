import { WebCamera } from './web-camera';

it('fails when the browser opens nothing, in place of waiting for good', async () => {
  // The one of the tests has no choice of files.
  HTMLInputElement.prototype.showPicker = () => {
    throw new DOMException('A tap is needed', 'NotAllowedError');
  };
  await expect(new WebCamera().takePhoto()).rejects.toThrow('A tap is needed');
  expect(document.querySelector('input')).toBeNull();
});
