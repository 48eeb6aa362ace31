# Soup for a mountain.
cast torvald chara_name_10006 Asset/Story/Cast/10006
cast ignacia chara_name_10011 Asset/Story/Cast/10011

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00010
enter left torvald
torvald Story1015004_01
enter right ignacia
ignacia Story1015004_02
leave left
leave right
end
