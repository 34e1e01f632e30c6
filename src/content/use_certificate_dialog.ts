import { ref } from 'vue'
import type { CertificateReply } from '@/api/courses'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { router } from '@/core/router'

/**
 * State of a certificate dialog: `<CertificateDialog v-model="isOpen" v-bind="certificate" />`.
 * `show` loads the certificate and opens the dialog. The server generates a new image for each request.
 */
export function useCertificateDialog() {
  const certificate = ref({ image: '', title: '' })
  const isOpen = ref(false)

  const show = (readCertificate: () => Promise<CertificateReply>, title: string) =>
    withLoadingOverlay(async () => {
      const path = router.currentRoute.value.path
      const hasLeftPage = () => router.currentRoute.value.path !== path
      try {
        const { image } = await readCertificate()
        if (!image) throw new Error('The certificate has no image')
        if (hasLeftPage()) return
        certificate.value = { image, title }
        isOpen.value = true
      } catch (error) {
        logError(error)
        if (!hasLeftPage()) notify('negative', 'an_unexpected_error_has_occurred_try_again')
      }
    })

  return { certificate, isOpen, show }
}
