export default import.meta.glob(['./common.json', './custom.json', './header.json', './login.json'], {
  eager: true,
  import: 'default',
})
