--- The four classes by character type. The id names the figure, the icons and the texts.
--- Traits are attack, defence, speed and difficulty, from 0 to 1.
return {
  { id = "YuLong", traits = { 0.7, 0.85, 0.6, 0.3 } },
  { id = "FengYu", traits = { 0.75, 0.45, 0.95, 0.7 } },
  { id = "HuSha", traits = { 0.95, 0.7, 0.35, 0.45 } },
  { id = "XuanLing", traits = { 0.85, 0.35, 0.55, 0.85 } },
}
