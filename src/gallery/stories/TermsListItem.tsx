export default { title: 'Terms List Item' }
