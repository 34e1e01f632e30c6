/**
 * Users who only appear in the ranking. The demo user Ana should have the same position in the
 * general ranking and in the ranking of her area. So all users with more points than Ana have to
 * work in her area.
 */
export const rankedColleagues: [name: string, score: number][] = [
  ['Camila Rocha', 1180],
  ['Helena Duarte (Rio de Janeiro)', 2310],
  ['Igor Batista', 1065],
  ['Marcos Teixeira', 1985],
  ['Noemi Castro', 940],
  ['Yasmin Farias (distribution centre)', 1760],
  ['Paulo Henrique de Albuquerque Cavalcanti', 870],
  ['Otávio Prado', 1610],
  ['Bianca Freitas', 725],
  ['Lívia Campos', 1455],
  ['Samuel Lopes', 610],
  ['Renato Sales (São Paulo)', 1390],
  ['Tainá Moura', 515],
]
