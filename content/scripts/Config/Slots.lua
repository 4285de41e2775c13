--- Where things are worn: the item table's equipType. A title is no equipment, but has a place in the bag like one.
return { CLOTHES = 12, WEAPON = 14, COMPANION = 201, MOUNT = 301, DRAGON = 1201, WINGS = 1301, FESTIVE = 1601, TITLE = -1 }
