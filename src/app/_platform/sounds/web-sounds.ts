/*
 * Keeps one audio element for each loaded name, so a sound must be loaded before it can play.
 */
import type { Sounds } from './sounds';

export class WebSounds implements Sounds {
  private readonly players = new Map<string, HTMLAudioElement>();

  async load(name: string, volume: number): Promise<void> {
    const player = new Audio(`assets/sounds/${name}.mp3`);
    player.volume = volume;
    this.players.set(name, player);
  }

  async play(name: string): Promise<void> {
    const player = this.players.get(name);
    if (!player) throw new Error(`The sound ${name} is not loaded`);
    // A sound that is still playing starts over, as its one element cannot overlap itself.
    player.currentTime = 0;
    await player.play();
  }
}
