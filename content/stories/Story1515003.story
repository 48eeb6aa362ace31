# A skull in good light.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast skull monster_name_10030 Asset/Story/Cast/shadow

*Start
enter right skull
skull Story1515003_01
enter left asha
asha Story1515003_02
skull Story1515003_03
leave left
leave right
end
