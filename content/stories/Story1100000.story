# A wall that answers.
cast lio chara_name_10004 Asset/Story/Cast/10004
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
scene Asset/Story/Ground/00011
enter left lio
lio Story1100000_01
enter right neri
neri Story1100000_02
lio Story1100000_03
leave left
leave right
end
