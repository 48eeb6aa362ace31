# The first island is held fast again.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00001n
enter left neri
neri Story0115004_01
enter right asha
asha Story0115004_02
leave left
leave right
end
