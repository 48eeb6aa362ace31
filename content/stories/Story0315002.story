# A toll, and a short temper.
cast bram chara_name_10003 Asset/Story/Cast/10003
cast troll monster_name_10018 Asset/Story/Cast/troll

*Start
enter right troll
troll Story0315002_01
enter left bram
bram Story0315002_02
leave left
leave right
end
