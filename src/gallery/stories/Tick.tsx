export default { title: 'Tick' }
