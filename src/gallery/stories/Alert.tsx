export default { title: 'Alert' }
