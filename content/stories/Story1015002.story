# Not yet.
cast ignacia chara_name_10011 Asset/Story/Cast/10011
cast mountain monster_name_10035 Asset/Story/Cast/mountain

*Start
enter right mountain
mountain Story1015002_01
enter left ignacia
ignacia Story1015002_02
leave left
leave right
end
