export default { title: 'Table' }
