# Old age begins slowly.
cast isolde chara_name_10017 Asset/Story/Cast/10017
cast mammoth monster_name_10032 Asset/Story/Cast/mammoth

*Start
enter right mammoth
mammoth Story0715002_01
enter left isolde
isolde Story0715002_02
leave left
leave right
end
