export * from './contract'
// In a file of its own, which is loaded when somebody first asks for health data.
export { health } from './PlayedHealthStore'
