# The one who laughs no longer does.
cast yoru chara_name_10015 Asset/Story/Cast/10015
cast skull monster_name_10030 Asset/Story/Cast/shadow

*Start
enter right skull
skull Story1515002_01
enter left yoru
yoru Story1515002_02
leave left
leave right
end
