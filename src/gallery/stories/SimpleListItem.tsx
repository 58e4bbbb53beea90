export default { title: 'Simple List Item' }
