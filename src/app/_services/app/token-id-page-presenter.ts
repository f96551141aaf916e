/** Shows the page that asks a signed-in user for the code of this device, over the whole app. */
export abstract class TokenIdPagePresenter {
  /** Ends when the page is closed. */
  abstract present(): Promise<void>;
}
