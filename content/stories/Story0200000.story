# The edge of the woods.
cast bram chara_name_10003 Asset/Story/Cast/10003
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
scene Asset/Story/Ground/00002
enter left bram
bram Story0200000_01
enter right neri
neri Story0200000_02
bram Story0200000_03
leave left
leave right
end
