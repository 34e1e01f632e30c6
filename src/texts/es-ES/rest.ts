export default import.meta.glob(['./*.json', '!./common.json', '!./custom.json', '!./header.json', '!./login.json'], {
  eager: true,
  import: 'default',
})
