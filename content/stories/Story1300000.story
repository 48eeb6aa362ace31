# A song before dawn.
cast seraphine chara_name_10009 Asset/Story/Cast/10009
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
scene Asset/Story/Ground/00013
enter left seraphine
seraphine Story1300000_01
enter right asha
asha Story1300000_02
seraphine Story1300000_03
leave left
leave right
end
