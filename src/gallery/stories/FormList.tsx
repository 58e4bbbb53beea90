export default { title: 'Form List' }
