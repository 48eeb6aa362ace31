# The flowers have something to look at.
cast pippa chara_name_10008 Asset/Story/Cast/10008
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00004
enter left pippa
pippa Story0415004_01
enter right asha
asha Story0415004_02
pippa Story0415004_03
leave left
leave right
end
