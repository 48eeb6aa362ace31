# The light comes back.
cast yoru chara_name_10015 Asset/Story/Cast/10015
cast neri chara_name_10002 Asset/Story/Cast/10002
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
PlayBGM Play_Bgm_Main_City
scene Asset/Story/Ground/00015
enter left yoru
yoru Story1515004_01
enter right neri
neri Story1515004_02
tell Story1515004_03
leave right
enter right asha
asha Story1515004_04
leave left
leave right
end
