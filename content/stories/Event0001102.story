# The masks fall.
cast clementine chara_name_10014 Asset/Story/Cast/10014
cast jax chara_name_10020 Asset/Story/Cast/10020

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00014
enter left clementine
enter right jax
jax Event0001102_01
clementine Event0001102_02
leave left
leave right
end
