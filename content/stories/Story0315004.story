# The shells change their tune.
cast neri chara_name_10002 Asset/Story/Cast/10002
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00003
enter left neri
neri Story0315004_01
enter right asha
asha Story0315004_02
leave left
leave right
end
