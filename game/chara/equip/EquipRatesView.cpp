/*
 * Writes the positive rates of a piece into consecutive rows, each with its icon, and hides the
 * rows left over.
 */
#include "game/chara/equip/EquipRatesView.h"

#include "engine/base/Format.h"

namespace game::building {

void EquipRatesView::Show(const EquipData& equip, engine::Color color) {
    for (const auto& row : _paramObjects) row->SetActive(false);
    const float rates[] = {equip.AtkRate, equip.DefRate, equip.HpRate, equip.CriRate, equip.DgrRate};
    int row = 0;
    for (int kind = 0; kind < _paramImages.Count(); ++kind) {
        // Row advances only for a positive rate, kind always. With only DefRate and CriRate above
        // 0, kinds 1 and 3 land in rows 0 and 1.
        if (rates[kind] <= 0) continue;
        const engine::Image& icon = *_paramImages[kind];
        _paramObjects[row]->SetActive(true);
        _paramTexts[row]->SetText(engine::Format("(+{0}%)", rates[kind]));
        _paramTexts[row]->SetColor(color);
        _viewImages[row]->SetSprite(icon.GetSprite());
        _viewImages[row]->GetObject().place.SetSize(icon.GetObject().place.Size());
        ++row;
    }
}

}  // namespace game::building
