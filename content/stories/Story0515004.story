# A last inscription.
cast marlowe chara_name_10024 Asset/Story/Cast/10024
cast bram chara_name_10003 Asset/Story/Cast/10003

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00005
enter left marlowe
marlowe Story0515004_01
enter right bram
bram Story0515004_02
leave left
leave right
end
