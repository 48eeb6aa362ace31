# The laughing one leaves, and leaves a hint.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast skull monster_name_10030 Asset/Story/Cast/shadow

*Start
enter right skull
skull Story0115003_01
enter left asha
asha Story0115003_02
skull Story0115003_03
leave right
leave left
end
