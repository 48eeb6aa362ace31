# It laughs again.
cast lio chara_name_10004 Asset/Story/Cast/10004
cast skull monster_name_10030 Asset/Story/Cast/shadow

*Start
enter right skull
skull Story0515002_01
enter left lio
lio Story0515002_02
leave left
leave right
end
