# The wave comes.
cast neri chara_name_10002 Asset/Story/Cast/10002
cast wave monster_name_10012 Asset/Story/Cast/wave

*Start
enter right wave
wave Story0215002_01
enter left neri
neri Story0215002_02
leave left
leave right
end
