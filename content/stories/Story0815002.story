# Fireworks.
cast neri chara_name_10002 Asset/Story/Cast/10002
cast dragon monster_name_10033 Asset/Story/Cast/dragon

*Start
enter right dragon
dragon Story0815002_01
enter left neri
neri Story0815002_02
leave left
leave right
end
