export default { title: 'Slider' }
