# Everybody smiles.
cast oakley chara_name_10013 Asset/Story/Cast/10013
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
scene Asset/Story/Ground/00014
enter left oakley
oakley Story1400000_01
enter right asha
asha Story1400000_02
oakley Story1400000_03
leave left
leave right
end
