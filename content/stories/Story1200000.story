# The host has been dead for a while.
cast clementine chara_name_10014 Asset/Story/Cast/10014
cast vesper chara_name_10005 Asset/Story/Cast/10005

*Start
scene Asset/Story/Ground/00012
enter left clementine
clementine Story1200000_01
enter right vesper
vesper Story1200000_02
leave left
leave right
end
