# Do not ask why.
cast finn chara_name_10012 Asset/Story/Cast/10012
cast marisol chara_name_10007 Asset/Story/Cast/10007

*Start
scene Asset/Story/Ground/00009
enter left finn
finn Story0900000_01
enter right marisol
marisol Story0900000_02
finn Story0900000_03
leave left
leave right
end
