# A guest who paid.
cast isolde chara_name_10017 Asset/Story/Cast/10017
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00007
enter left isolde
isolde Story0715004_01
enter right neri
neri Story0715004_02
isolde Story0715004_03
leave left
leave right
end
