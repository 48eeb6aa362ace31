# It rings.
cast seraphine chara_name_10009 Asset/Story/Cast/10009
cast bell monster_name_10040 Asset/Story/Cast/bell

*Start
enter right bell
bell Story1315002_01
enter left seraphine
seraphine Story1315002_02
leave left
leave right
end
