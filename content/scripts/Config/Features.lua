--- What play is made of.
return {
  --- Modules of Logic/, started in this order. Reset() makes a module's empty state: at the start, and whenever a hero leaves the game.
  --- Start() runs once, and begins to listen.
  logic = {
    "Hero",
    "World",

    "AutoPlay",
    "Buffs",

    "Inventory",
    "Invitations",
    "Marriage",
    "Mount",
    "Outfit",
    "Neighbours",
    "Team",
    "Faction",

    "BossMusic",
    "Copy",
    "Crowd",
    "Fight",
    "Guide",
    "Milestones",
    "Plates",
    "Reminders",
    "Revival",

    "Story/Quests",
    "Story/Asides",
    "Story/Errand",
    "Story/Ferry",
    "Story/Gathering",
    "Story/Narrator",
    "Story/PondLamp",
    "Story/Talks",
    "Story/Traces",

    "Sight",
    "Weather",
    "Wedding",
    "SkillBar",
  },

  --- Modules of Hud/, each for the HUD's node of that name.
  widgets = {
    "AutoSign",
    "Banners",
    "Buffs",

    "TeamList",

    "CopyBoard",
    "Daybreak",
    "Experience",
    "FightMode",
    "Gains",
    "Helpers",

    "Handiwork",
    "Narration",
    "Tracker",

    "Menu",
    "Minimap",
    "Nearby",
    "Pointer",
    "Portrait",

    "Skills",
    "Stick",
    "Target",
    "Tooltip",
  },
}
