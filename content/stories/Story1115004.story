# Written from the other side.
cast lio chara_name_10004 Asset/Story/Cast/10004
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00011
enter left lio
lio Story1115004_01
enter right neri
neri Story1115004_02
leave left
leave right
end
