--- What the dice make a name of: one beginning and one ending.
return {
  Chinese = {
    { "柳", "沈", "江", "苏", "林", "顾", "叶", "陆", "白", "云", "慕容", "上官" },
    { "听澜", "归舟", "映雪", "长风", "明烛", "清荷", "望川", "星河", "晚照", "青崖", "无涯", "流萤" },
  },
  ChineseTraditional = {
    { "柳", "沈", "江", "蘇", "林", "顧", "葉", "陸", "白", "雲", "慕容", "上官" },
    { "聽瀾", "歸舟", "映雪", "長風", "明燭", "清荷", "望川", "星河", "晚照", "青崖", "無涯", "流螢" },
  },
  English = {
    { "Willow", "Reed", "Jade", "Ember", "Mist", "Lotus", "Crane", "Moon", "River", "Amber", "Pine", "Rain" },
    { "song", "wind", "light", "brook", "shade", "fall", "step", "glow", "wing", "tide", "spark", "leaf" },
  },
}
