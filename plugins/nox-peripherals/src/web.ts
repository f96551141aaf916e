/*
 * Answers the calls for scanners and terminals in a browser, in one of two ways. Attempts to
 * connect, disconnect or command a device are logged and resolve, with an unsuccessful result
 * where one is due. Switching on Bluetooth, asking for its permission, the balance and the payment
 * go through refuse and reject.
 */
import { WebPlugin } from '@capacitor/core';
import {
  BluetoothState,
  type ConnectResult,
  type NOXPeripheralsPlugin,
  type Transaction,
} from './definitions';

/**
 * One object serves all callers, so nobody may change it.
 */
const UNSUCCESSFUL: ConnectResult = { success: false, btScanStarted: false };

/**
 * A browser reaches no such device: none ever connects or sends an event. What the user must be able to rely on fails,
 * above all a payment.
 */
export class NOXPeripheralsWeb extends WebPlugin implements NOXPeripheralsPlugin {
  async getBluetoothState(): Promise<{ state: BluetoothState }> {
    this.tell('getBluetoothState');
    return { state: BluetoothState.UNKNOWN };
  }

  activateBluetooth(): Promise<void> {
    return this.refuse('activateBluetooth');
  }

  requestBluetoothPermission(): Promise<void> {
    return this.refuse('requestBluetoothPermission');
  }

  async tryConnectScanner(): Promise<ConnectResult> {
    this.tell('tryConnectScanner');
    return UNSUCCESSFUL;
  }

  async trySendScannerCommand(): Promise<ConnectResult> {
    this.tell('trySendScannerCommand');
    return UNSUCCESSFUL;
  }

  async tryDisconnectScanner(): Promise<ConnectResult> {
    this.tell('tryDisconnectScanner');
    return UNSUCCESSFUL;
  }

  async stopScannerDiscoveryIfNecessary(): Promise<void> {
    this.tell('stopScannerDiscoveryIfNecessary');
  }

  async tryConnectTerminal(): Promise<ConnectResult> {
    this.tell('tryConnectTerminal');
    return UNSUCCESSFUL;
  }

  async tryDisconnectTerminal(): Promise<void> {
    this.tell('tryDisconnectTerminal');
  }

  /**
   * Resolving says nothing about the level, which would come as an event.
   */
  async getBatteryState(): Promise<void> {
    this.tell('getBatteryState');
  }

  doBalance(): Promise<void> {
    return this.refuse('doBalance');
  }

  doTransaction(): Promise<Transaction> {
    return this.refuse('doTransaction');
  }

  /**
   * Being async, it turns the throw into a rejected promise, and a promise of never fits the
   * return type of each caller.
   */
  private async refuse(operation: string): Promise<never> {
    this.tell(operation);
    throw new Error('bt_not_in_browser');
  }

  private tell(operation: string): void {
    console.log(`NOXPeripheralsWeb ${operation} called - not implemented in web`);
  }
}
