# An answer in its sleep.
cast seraphine chara_name_10009 Asset/Story/Cast/10009
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00013
enter left seraphine
seraphine Story1315004_01
enter right asha
asha Story1315004_02
leave left
leave right
end
