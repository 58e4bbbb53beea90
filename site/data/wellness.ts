/*
 * Defines the daily wellness form, number 101. The answers about sleep, fatigue, soreness, stress
 * and illness are added up to a score, and the score picks one of three Readiness options. Sore
 * Areas and Symptoms depend on an earlier answer. Reports, performance standards and the strength
 * form refer to these fields by name.
 */
import { EVENT, field, form, section, when } from './formBuilder.ts'

/**
 * For questions whose five options run from best to worst, so that the best stands beside '5' and
 * the worst beside '1'. Turning round only one of the two lists would make a bad day raise the
 * score.
 */
const FIVE_STEPS = { scores: ['5', '4', '3', '2', '1'] }

/**
 * Sleep Quality 8, Fresh, Slight, Calm and no illness give 8 / 2 + 4 + 4 + 4 + 5 = 21, which is
 * "Ready"; the same day with an illness gives 16, "Take care". The best answers reach 5 + 5 + 5 +
 * 5 + 5 = 25. The steps at 12 and 18 are also the limits in the performance standards, so change
 * them together. Sore Areas has matchAll false because one answer can't equal three values at
 * once.
 */
export const dailyWellness = form(
  EVENT,
  101,
  'Daily Wellness',
  {
    plural: 'Daily Wellness',
    category: 'Monitoring',
    icon: 'Psychology',
    instructions: '<p>Fill this in <b>before breakfast</b>, every day.</p>',
    properties: { 'auto-color': 'Yes', 'save-and-continue': 'No' },
  },
  [
    section('Sleep', { instructions: 'Think of last night only.' }, [
      field('Duration', 'Sleep Duration', { required: true, properties: { 'duration-format': 'hh:mm' } }),
      field('Slider', 'Sleep Quality', {
        required: true,
        instructions: 'From restless to sound.',
        options: ['1', '2', '3', '4', '5', '6', '7', '8', '9', '10'],
        defaultValue: '',
        properties: {
          'slider-options-display': 'First, middle, and last options',
          'show-empty-slider-options': 'Show',
        },
      }),
    ]),
    section('How do you feel?', {}, [
      field('Single Selection', 'Fatigue', {
        ...FIVE_STEPS,
        required: true,
        options: ['Very fresh', 'Fresh', 'Normal', 'Tired', 'Exhausted'],
      }),
      field('Single Selection', 'Muscle Soreness', {
        ...FIVE_STEPS,
        required: true,
        options: ['None', 'Slight', 'Moderate', 'Strong', 'Severe'],
      }),
      field('Simple Body Area', 'Sore Areas', {
        applicableWhen: {
          formType: 'EVENT',
          matchAll: false,
          filters: ['Moderate', 'Strong', 'Severe'].map((value) => ({
            fieldName: 'Muscle Soreness',
            operator: 'Equal To',
            value,
          })),
        },
        properties: { 'maxiumumn-number-items': '3' },
      }),
      field('Dropdown', 'Stress', {
        ...FIVE_STEPS,
        options: ['Relaxed', 'Calm', 'Normal', 'Tense', 'Overwhelmed'],
      }),
      field('Yes / No', 'Feeling Ill?', { required: true, defaultValue: 'No' }),
      field('Multiple Selection', 'Symptoms', {
        options: ['Sore throat', 'Blocked nose', 'Cough', 'Fever', 'Stomach ache'],
        applicableWhen: when('Feeling Ill?', 'Equal To', 'Yes'),
      }),
    ]),
    section('Measurements', {}, [
      field('Positive Whole Number', 'Resting Heart Rate (bpm)', {
        properties: { 'minimum-value': '25', 'maximum-value': '130' },
      }),
      field('Positive Number', 'Body Weight (kg)', {
        defaultsToLastKnownValue: true,
        properties: { 'minimum-value': '30', 'maximum-value': '180', 'numeric-format': '0.0' },
      }),
      field('Paragraph Text', 'Comments'),
    ]),
    section('Result', {}, [
      field('Calculation', 'Wellness Score', {
        instructions: 'Out of 25.',
        properties: {
          equation: 'Sleep Quality / 2 + Fatigue + Muscle Soreness + Stress + if(Feeling Ill? = "Yes", 0, 5)',
          'numeric-format': '0.0',
          'numeric-data-direction': 'Higher values are best',
        },
      }),
      field('Option Calculation', 'Readiness', {
        options: ['Ready', 'Take care', 'Talk to your coach'],
        properties: {
          equation: 'if(Wellness Score >= 18, "Ready", if(Wellness Score >= 12, "Take care", "Talk to your coach"))',
        },
      }),
    ]),
  ],
)
