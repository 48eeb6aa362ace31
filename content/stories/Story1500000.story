# The last island.
cast neri chara_name_10002 Asset/Story/Cast/10002
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
scene Asset/Story/Ground/00015
enter left neri
neri Story1500000_01
enter right asha
asha Story1500000_02
leave left
leave right
end
