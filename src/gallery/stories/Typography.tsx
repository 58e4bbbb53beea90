export default { title: 'Typography' }
