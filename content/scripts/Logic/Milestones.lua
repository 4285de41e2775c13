--- What the hero has behind them for good. The server keeps it for the client, so that it holds on every machine.
local Fields = require "Core/Fields"
local Notifications = require "Core/Notifications"

local Milestones = {}
local passed

function Milestones.Has(key)
  return passed[key]
end

function Milestones.Pass(key)
  if not passed[key] then
    passed[key] = true
    Notifications.Send("Guide", "SaveGuideKey", key)
  end
end

function Milestones.Reset()
  passed = {}
end

function Milestones.Start()
  Notifications.Listen("Guide", "InitCompletedGuideKeys", function(keys)
    for _, key in ipairs { Fields.Split(keys or "") } do
      passed[key] = true
    end
  end)
end

return Milestones
