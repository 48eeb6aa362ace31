# A knock at the shell.
cast torvald chara_name_10006 Asset/Story/Cast/10006
cast scorpion monster_name_10031 Asset/Story/Cast/scorpion

*Start
enter right scorpion
scorpion Story0615002_01
enter left torvald
torvald Story0615002_02
leave left
leave right
end
