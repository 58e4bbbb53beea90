export default { title: 'Bottom Sheet' }
