# The barns are full.
cast pippa chara_name_10008 Asset/Story/Cast/10008
cast sylvie chara_name_10018 Asset/Story/Cast/10018

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00004
enter left pippa
pippa Event0001202_01
leave left
leave right
end
