# The first boss goes back to bed.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast lobster monster_name_10006 Asset/Story/Cast/lobster

*Start
enter right lobster
lobster Story0105003_01
enter left asha
asha Story0105003_02
lobster Story0105003_03
leave right
leave left
end
