# Stones with a good memory.
cast marlowe chara_name_10024 Asset/Story/Cast/10024
cast bram chara_name_10003 Asset/Story/Cast/10003

*Start
scene Asset/Story/Ground/00005
enter left marlowe
marlowe Story0500000_01
enter right bram
bram Story0500000_02
marlowe Story0500000_03
leave left
leave right
end
