# The sand moves.
cast corvin chara_name_10010 Asset/Story/Cast/10010
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
scene Asset/Story/Ground/00006
enter left corvin
corvin Story0600000_01
enter right asha
asha Story0600000_02
corvin Story0600000_03
leave left
leave right
end
