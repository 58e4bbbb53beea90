export default { title: 'Device Integrity' }
