/*
 * Holds the two terms documents as HTML; the first is made long by repeating a paragraph twelve
 * times and links to an anchor near its own end.
 */
import type { TermsDocument } from '../../src/api/records.ts'

/**
 * The ids must differ: the account operations look them up in a person's pendingTerms and use them
 * as keys of the accepted documents, where a second one would replace the first.
 */
export const termsDocuments: TermsDocument[] = [
  {
    id: 1,
    name: 'Athlete Agreement',
    terms:
      '<h2>Athlete Agreement</h2><p style="color:black;background:white">You record your training honestly and keep your access to yourself.</p><ul><li>Your coaches see what you enter.</li><li>You may ask for a copy at any time: see <a href="#copies">Copies</a>.</li></ul>' +
      '<p>What you enter helps your coaches to plan, and your medical staff to see early what may hurt you.</p>'.repeat(
        12,
      ) +
      '<h3><a name="copies"></a>Copies</h3><p>Write to the office. The form is <a href="/forms/copies.pdf">on our site</a>.</p>',
    properties: {},
  },
  {
    id: 2,
    name: 'Use of Health Data',
    terms:
      '<h2>Use of Health Data</h2><p>Injuries and illnesses are seen by the medical staff alone. We ask for your consent each time you sign in.</p>',
    properties: { 'always-accept': 'true' },
  },
]
