--- What the table of copies leaves to the interface: an icon for the Ferryman's list, which holds those that have one,
--- what a wave is called there, and how a battle is fought ("rivals", each for themselves, or "sides") and counted ("felled" or "herbs").
return {
  [1101] = { icon = "menu_skills" },
  [1102] = { wave = "room", props = { [3] = 1 } },
  [1201] = { icon = "buff_lantern_light", wave = "wave" },
  [1301] = { icon = "buff_speed", wave = "wave" },
  [1401] = { icon = "menu_ranking", wave = "floor" },
  [1501] = { icon = "menu_team", wave = "room" },
  [1601] = { icon = "menu_character" },
  [1701] = { icon = "buff_rage", battle = "rivals", count = "felled" },
  [1702] = { icon = "buff_attack", battle = "sides", count = "felled" },
  [1703] = { icon = "debuff_burn", battle = "sides", count = "felled" },
  [1704] = { icon = "menu_guild", battle = "sides", count = "felled" },
  [1705] = { icon = "item_herb_lingzhi", battle = "rivals", count = "herbs" },
}
