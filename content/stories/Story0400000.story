# Fields that turn with a light that is gone.
cast pippa chara_name_10008 Asset/Story/Cast/10008
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
scene Asset/Story/Ground/00004
enter left pippa
pippa Story0400000_01
enter right asha
asha Story0400000_02
pippa Story0400000_03
leave left
leave right
end
