# The one who laughs shows itself.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast neri chara_name_10002 Asset/Story/Cast/10002
cast skull monster_name_10030 Asset/Story/Cast/shadow

*Start
enter right skull
skull Story0115002_01
enter left neri
neri Story0115002_02
skull Story0115002_03
leave left
leave right
end
