import type { Ref } from 'vue'
import { useRoute } from 'vue-router'
import { type CourseIds, readCourseMaterial, readCourseMaterials, reportCourseMaterialDownload } from '@/api/courses'
import type { Id, SupportMaterialRecord } from '@/api/records'

/** Returns the requests that `MaterialsSection` needs for the course in the URL. `reload` updates `materials`. */
export function useCourseMaterialRequests(materials: Ref<SupportMaterialRecord[]>) {
  const route = useRoute()
  const getCourseIds = () => ({ ...route.params }) as CourseIds
  const getMaterialIds = (material_id: Id) => ({ ...getCourseIds(), material_id })

  return {
    readWithPages: (id: Id) => readCourseMaterial(getMaterialIds(id)),
    countDownload: (id: Id) => reportCourseMaterialDownload(getMaterialIds(id)),
    async reload() {
      const { id, id_trail } = route.params
      const loadedMaterials = await readCourseMaterials(getCourseIds())
      const isSameCourse = route.params.id === id && route.params.id_trail === id_trail
      if (isSameCourse) materials.value = loadedMaterials
    },
  }
}
