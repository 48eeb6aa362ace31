# The first daybreak: the tutorial's battle follows.
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00001
wait 0.4
tell Story0000001_01
enter left asha
asha Story0000001_02 Play_10001_APP Vo_10001
asha Story0000001_03
leave left
wait 0.3
end
