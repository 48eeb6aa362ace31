# A balloon, after all.
cast oakley chara_name_10013 Asset/Story/Cast/10013
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00014
enter left oakley
oakley Story1415004_01
enter right asha
asha Story1415004_02
leave left
leave right
end
