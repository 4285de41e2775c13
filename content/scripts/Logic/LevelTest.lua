--- Stands in for login and server when the client is started to try out one copy.
local Hero = require "Logic/Hero"
local Notifications = require "Core/Notifications"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local LevelTest = {}

local function begin()
  Hero.name, Hero.job, Hero.level = GameToolUtil.Name, GameToolUtil.Job, GameToolUtil.Level
  World.MoveTo(GameToolUtil.CopyMetaID * 65536)

  -- A transfer brings a loading screen of its own, and is refused while the start's still stands.
  Notifications.Send("Loading", "PopLoadingPanel")
  Notifications.Send("GameTool", "StartGameTool")
end

--- The monsters' templates are loaded first, unless the test has brought its own.
function LevelTest.Open()
  local ids, templates = GameToolUtil.MonsterMetaIDs or {}, {}
  local function loadFrom(place)
    if place > #ids then
      GameToolUtil.MonsterPrefabs = templates
      return begin()
    end
    local row = Tables.Row("Monster", ids[place]) or error("there is no monster " .. ids[place])
    local group, name = row.model:match "(.*)/(.*)"
    LuaHelper.GetResManager():LoadPrefab("Monster", group, name, function(template)
      templates[place] = template
      loadFrom(place + 1)
    end)
  end

  if GameToolUtil.MonsterPrefabs then
    begin()
  else
    loadFrom(1)
  end
end

return LevelTest
