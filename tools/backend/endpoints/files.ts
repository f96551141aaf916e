/*
 * Serves binary content: a picture for whatever name follows "image/", and stored files looked up
 * by number, with a 404 when there is none.
 */
import { fileContent } from '../data/documents.ts';
import type { Endpoints } from '../endpoint.ts';
import { png } from '../files.ts';
import { file, refuse } from '../reply.ts';

export const fileEndpoints: Endpoints = {
  'image/': { method: 'GET', answer: ({ rest }) => file(png(rest), 'image/png') },
  'downloadextfile/': {
    answer: ({ rest }) => {
      const found = fileContent(Number(rest));
      return found ? file(found.content, found.type) : refuse(404, `There is no file ${rest}`);
    },
  },
};
