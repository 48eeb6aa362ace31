# Twice as funny.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast clown monster_name_10041 Asset/Story/Cast/clown

*Start
enter right clown
clown Story1415002_01
enter left asha
asha Story1415002_02
leave left
leave right
end
