# A festival, and one lamp too few.
cast vesper chara_name_10005 Asset/Story/Cast/10005
cast asha chara_name_10001 Asset/Story/Cast/10001

*Start
scene Asset/Story/Ground/00008
enter left vesper
vesper Story0800000_01
enter right asha
asha Story0800000_02
vesper Story0800000_03
leave left
leave right
end
