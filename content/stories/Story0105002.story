# The first boss wakes.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast lobster monster_name_10006 Asset/Story/Cast/lobster

*Start
enter right lobster
lobster Story0105002_01
enter left asha
asha Story0105002_02
leave left
leave right
end
