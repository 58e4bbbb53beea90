export default { title: 'Duration Input' }
