# The map goes on.
cast finn chara_name_10012 Asset/Story/Cast/10012
cast marisol chara_name_10007 Asset/Story/Cast/10007

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00009
enter left finn
finn Story0915004_01
enter right marisol
marisol Story0915004_02
leave left
leave right
end
