# The edge of the woods.
cast bram chara_name_10003 Asset/Story/Cast/10003
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
scene Asset/Story/Ground/00002
enter left bram
bram Story2000_01
enter right neri
neri Story2000_02
bram Story2000_03
leave left
leave right
end
