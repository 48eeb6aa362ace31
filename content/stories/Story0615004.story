# Footprints of glass.
cast corvin chara_name_10010 Asset/Story/Cast/10010
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00006
enter left corvin
corvin Story0615004_01
enter right asha
asha Story0615004_02
leave left
leave right
end
