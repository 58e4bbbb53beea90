export { diagnosisTexts } from '../diagnoses'
