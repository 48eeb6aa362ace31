# Good manners.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast host monster_name_10036 Asset/Story/Cast/host

*Start
enter right host
host Story1215002_01
enter left asha
asha Story1215002_02
host Story1215002_03
leave left
leave right
end
