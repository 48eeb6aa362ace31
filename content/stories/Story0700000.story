# A lady who has time.
cast isolde chara_name_10017 Asset/Story/Cast/10017
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
scene Asset/Story/Ground/00007
enter left isolde
isolde Story0700000_01
enter right neri
neri Story0700000_02
isolde Story0700000_03
leave left
leave right
end
