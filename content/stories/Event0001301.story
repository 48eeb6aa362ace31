# An invitation on ice.
cast isolde chara_name_10017 Asset/Story/Cast/10017
cast finn chara_name_10012 Asset/Story/Cast/10012

*Start
scene Asset/Story/Ground/00007
enter left isolde
isolde Event0001301_01
enter right finn
finn Event0001301_02
leave left
leave right
end
