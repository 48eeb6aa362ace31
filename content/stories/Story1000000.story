# Softly.
cast ignacia chara_name_10011 Asset/Story/Cast/10011
cast torvald chara_name_10006 Asset/Story/Cast/10006

*Start
scene Asset/Story/Ground/00010
enter left ignacia
ignacia Story1000000_01
enter right torvald
torvald Story1000000_02
ignacia Story1000000_03
leave left
leave right
end
