# After the first quest: somebody has seen a track.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast bram chara_name_10003 Asset/Story/Cast/10003

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00001
enter left asha
asha Story0101004_01
enter right bram
bram Story0101004_02 Play_10003_APP Vo_10003
asha Story0101004_03
bram Story0101004_04
leave left
leave right
end
