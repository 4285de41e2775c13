--- The opening of a chapter of the story, 0 to 6.
local Panels = require "Ui/Panels"

local Chapter = {}

--- The function, if any, is called at the end; not if the map is left before that.
function Chapter.Show(number, onDone)
  Panels.Open("Chapter", { number = number, onDone = onDone })
end

return Chapter
