/** The made-up country of the development back end. */
export const MAP_SETTINGS = {
  tiles: 'http://localhost:8100/tiles/{s}/{z}/{x}/{y}.png',
  attribution: '',
  startCentre: [47.5596, 7.5886] as [number, number],
};
