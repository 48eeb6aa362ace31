# A secret for nothing.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast vesper chara_name_10005 Asset/Story/Cast/10005

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00008
enter left asha
asha Story0815004_01
enter right vesper
vesper Story0815004_02
leave left
leave right
end
