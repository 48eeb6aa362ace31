# Whose face is this?
cast lio chara_name_10004 Asset/Story/Cast/10004
cast reflection monster_name_10037 Asset/Story/Cast/reflection

*Start
enter right reflection
reflection Story1115002_01
enter left lio
lio Story1115002_02
leave left
leave right
end
