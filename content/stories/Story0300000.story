# A beach above the clouds.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
scene Asset/Story/Ground/00003
enter right neri
neri Story0300000_01
enter left asha
asha Story0300000_02
neri Story0300000_03
leave left
leave right
end
