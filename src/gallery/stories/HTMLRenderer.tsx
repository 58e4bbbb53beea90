export default { title: 'HTML Renderer' }
