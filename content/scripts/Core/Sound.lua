local Notifications = require "Core/Notifications"

local Sound = {}

-- After this time the sound's source goes back to its pool.
local LONGEST_SECONDS = 2

--- "Open" plays UI_Open.
function Sound.Play(name)
  Notifications.Send("Sound", "PlayUISound", Box.Array { "UI_" .. name, Box.Float(LONGEST_SECONDS) })
end

--- The sound manager fades from one piece to the next.
function Sound.PlayMusic(name)
  Notifications.Send("Sound", "PlayBGM", "Door/" .. name)
end

return Sound
