export default { title: 'List Item' }
