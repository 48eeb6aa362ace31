# The woods are holding still.
cast bram chara_name_10003 Asset/Story/Cast/10003
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00002
enter left bram
bram Story0215004_01
enter right neri
neri Story0215004_02
leave left
leave right
end
