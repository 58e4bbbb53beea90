export default { title: 'Modal' }
