export default { title: 'Date Picker' }
