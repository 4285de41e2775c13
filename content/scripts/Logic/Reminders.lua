--- Says what the device should remind the player of, when they leave the window.
local Notifications = require "Core/Notifications"

local Reminders = {}

-- A row of the table TuiSong, and the seconds until it is due.
local LAMPS_ARE_LIT, A_DAY = 1, 24 * 60 * 60

function Reminders.Start()
  Notifications.Listen("Notification", "CheckNotification", function()
    Notifications.Send("Notification", "StartNotification", LAMPS_ARE_LIT .. "_" .. A_DAY)
  end)
end

return Reminders
