# The ice bear wakes, right before the last battle.
cast isolde chara_name_10017 Asset/Story/Cast/10017
cast marisol chara_name_10007 Asset/Story/Cast/10007

*Start
scene Asset/Story/Ground/00007
enter left isolde
enter right marisol
marisol Event0001303_01
isolde Event0001303_02
leave left
leave right
end
