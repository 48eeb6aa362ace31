# The first morning: why the harbour watch looks for help.
cast asha chara_name_10001 Asset/Story/Cast/10001
cast neri chara_name_10002 Asset/Story/Cast/10002

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00001
wait 0.4
tell Story0100000_01
enter left asha
asha Story0100000_02 Play_10001_APP Vo_10001
enter right neri
neri Story0100000_03 Play_10002_APP Vo_10002
asha Story0100000_04
neri Story0100000_05
asha Story0100000_06
leave left
leave right
wait 0.3
end
