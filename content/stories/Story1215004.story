# The politer laugh stays.
cast clementine chara_name_10014 Asset/Story/Cast/10014
cast vesper chara_name_10005 Asset/Story/Cast/10005

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00012
enter left clementine
clementine Story1215004_01
enter right vesper
vesper Story1215004_02
leave left
leave right
end
