# With friends like these.
cast bram chara_name_10003 Asset/Story/Cast/10003
cast mushroom monster_name_10034 Asset/Story/Cast/mushroom

*Start
enter right mushroom
mushroom Story0915002_01
enter left bram
bram Story0915002_02
leave left
leave right
end
