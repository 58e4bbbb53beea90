export default { title: 'Screen Container' }
