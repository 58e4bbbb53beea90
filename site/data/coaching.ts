import { column, EVENT, field, form, section, when } from './formBuilder.ts'

/** Every way to save. The keys of the criteria are the numbers of the ways, inside quotation marks. */
export const coachAssessment = form(
  EVENT,
  109,
  'Coach Assessment',
  {
    category: 'Coaching',
    icon: 'Coaching',
    staffOnly: true,
    properties: {
      'save-and-close': 'Yes',
      'save-and-close-tooltip': 'You can change it later.',
      'save-and-continue': 'Yes',
      'save-and-enter-another': 'Yes',
      'save-and-enter-another-text': 'Save and assess the next athlete',
      'save-and-lock': 'Yes',
      'save-and-lock-text': 'Save and hand in',
      'auto-lock-table-row-delay-duration': '24 Hours',
      'save-and-redirect': 'Yes',
      'save-and-redirect-text': 'Save and see the squad',
      'save-and-redirect-restriction-policies': '7',
      'save-and-redirect-location': 'Dashboard',
      'save-and-redirect-type': 'All Users',
      'save-and-redirect-dashboard': '401',
    },
    clickableCriteria: { '"3"': { formId: 109, ...when('Complete?', 'Equal To', 'Yes') } },
  },
  [
    section('Assessment', {}, [
      field('Slider', 'Attitude', { options: ['Poor', 'Fair', 'Good', 'Excellent'], scores: ['1', '2', '3', '4'] }),
      field('Slider', 'Technique', { options: ['Poor', 'Fair', 'Good', 'Excellent'], scores: ['1', '2', '3', '4'] }),
      field('Calculation', 'Total', { properties: { equation: 'Attitude + Technique', 'numeric-format': '0' } }),
      field('Yes / No', 'Complete?', { required: true, defaultValue: 'No' }),
      field('Paragraph Text', 'Advice', { defaultsToLastKnownValue: true }),
    ]),
    section('Goals', {}, [
      column('Single Line Text', 'Goal', {
        required: true,
        properties: { 'table-rows': '2', 'auto-lock-table-row': 'Yes', 'table-delete-rows': 'No' },
      }),
      column('Positive Whole Number', 'Progress (%)', { properties: { 'maximum-value': '100' } }),
      column('Date', 'Due On'),
      column('Table Text Calculation', 'Verdict', {
        properties: { equation: 'if(Progress (%) >= 100, "Done", "Open")' },
      }),
      column('Table Option Calculation', 'Rating', {
        options: ['On track', 'Behind'],
        properties: { equation: 'if(Progress (%) >= 50, "On track", "Behind")' },
      }),
      column('Table Date Calculation', 'Remind On', { properties: { equation: 'Due On - 7' } }),
    ]),
  ],
)

/** Closes by itself: every day in the evening, and only the coach may set its time. */
export const attendance = form(
  EVENT,
  111,
  'Attendance',
  {
    plural: 'Attendance',
    category: 'Coaching',
    icon: 'Coaching',
    properties: { save_and_lock_time: '20:00', lock_entry_datetime: 'TRUE', 'mobile-app-lock_entry_datetime': 'TRUE' },
  },
  [
    section('Today', {}, [
      field('Single Selection', 'Present', { required: true, options: ['On time', 'Late', 'Excused', 'Missing'] }),
      field('Positive Whole Number', 'Minutes Late', {
        applicableWhen: when('Present', 'Equal To', 'Late'),
        properties: { 'field-entry-restriction': 'Coaches Only' },
      }),
      field('Single Line Text', 'Reason', { properties: { 'show-in-group-mode': 'No' } }),
    ]),
  ],
)
