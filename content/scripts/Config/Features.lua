--- What play is made of.
return {
  --- Modules of Logic/, started in this order. Reset() makes a module's empty state: at the start, and whenever a hero leaves the game.
  --- Start() runs once, and begins to listen.
  logic = {
    "Hero",
    "World",

    "AutoPlay",
    "Buffs",

    "Crowd",
    "Plates",
    "Revival",

    "Sight",
    "SkillBar",
  },

  --- Modules of Hud/, each for the HUD's node of that name.
  widgets = {
    "AutoSign",
    "Banners",
    "Buffs",

    "Experience",
    "FightMode",

    "Menu",
    "Minimap",
    "Nearby",
    "Portrait",

    "Skills",
    "Stick",
    "Target",
    "Tooltip",
  },
}
