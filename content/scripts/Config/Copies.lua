--- What the table of copies leaves to the interface: an icon for the Ferryman's list, which holds those that have one,
--- and what a wave is called there.
return {
  [1101] = { icon = "menu_skills" },
  [1102] = { wave = "room", props = { [3] = 1 } },
  [1201] = { icon = "buff_lantern_light", wave = "wave" },
  [1301] = { icon = "buff_speed", wave = "wave" },
  [1401] = { icon = "menu_ranking", wave = "floor" },
  [1501] = { icon = "menu_team", wave = "room" },
  [1601] = { icon = "menu_character" },
  [1701] = { icon = "buff_rage" },
  [1702] = { icon = "buff_attack" },
  [1703] = { icon = "debuff_burn" },
  [1704] = { icon = "menu_guild" },
  [1705] = { icon = "item_herb_lingzhi" },
}
