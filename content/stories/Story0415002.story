# Somebody has a fine nose.
cast vesper chara_name_10005 Asset/Story/Cast/10005
cast ram monster_name_10024 Asset/Story/Cast/ram

*Start
enter right ram
ram Story0415002_01
enter left vesper
vesper Story0415002_02
leave left
leave right
end
