/** Colleagues who never sign in here: they only stand in the ranking. */
export const colleagues: [name: string, score: number][] = [
  ['Helena Duarte (Rio de Janeiro)', 2310], ['Marcos Teixeira', 1985], ['Yasmin Farias (distribution centre)', 1760], ['Otávio Prado', 1610],
  ['Lívia Campos', 1455], ['Renato Sales (São Paulo)', 1390], ['Camila Rocha', 1180], ['Igor Batista', 1065], ['Noemi Castro', 940],
  ['Paulo Henrique de Albuquerque Cavalcanti', 870], ['Bianca Freitas', 725], ['Samuel Lopes', 610], ['Tainá Moura', 515],
]
