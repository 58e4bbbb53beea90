export default { title: 'Text Area' }
