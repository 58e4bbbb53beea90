export default { title: 'Icon' }
