/*
 * Registers the engine's component classes under the names by which layouts ask for them, and ties
 * each attribute to the setter that takes its value. The work is split into groups, which
 * AddEngineClasses runs one after the other; the constructor of Engine calls it as its last step.
 * The strings are what layouts spell, so changing one breaks the layouts that use it, while a
 * setter can be renamed freely.
 */
#include "engine/controls/TouchArea.h"
#include "engine/controls/WebView.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/GraphicClass.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Mask.h"
#include "engine/graphics/MeshEffect.h"
#include "engine/graphics/RawImage.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Classes.h"
#include "engine/sound/AudioSource.h"

namespace engine {
namespace {

void AddPictures() {
    AddGraphic<Image>("Image")
        .Attribute("sprite", &Image::LoadSprite)
        .Attribute("type", &Image::SetType)
        .Attribute("keepAspect", &Image::SetKeepAspect)
        .Attribute("fill", &Image::SetFill)
        .Attribute("fillFrom", &Image::SetFillFrom);
    Classes::Add<Panel, Image>("Panel");
    AddGraphic<RawImage>("RawImage");
    // The two names differ here: a layout says Sprite and gets a SpriteRenderer.
    AddGraphic<SpriteRenderer>("Sprite")
        .Attribute("sprite", &SpriteRenderer::LoadSprite)
        .Attribute("flipX", &SpriteRenderer::SetFlipX);
    AddGraphic<TouchArea>("TouchArea");
    AddGraphic<Text>("Text")
        .Attribute("text", &Text::SetText)
        .Attribute("font", &Text::SetFontSize)
        .Attribute("bold", &Text::SetBold)
        .Attribute("align", &Text::SetAlignment)
        .Attribute("wrap", &Text::SetWrapping)
        .Attribute("rich", &Text::SetRichText)
        .Attribute("smallest", &Text::SetSmallestSize);

    Classes::Add<Gradient>("Gradient")
        .Attribute("top", &Gradient::SetTop)
        .Attribute("bottom", &Gradient::SetBottom);
    // The attribute named like the effect sets its distance, not its colour; Shadow does the same
    // with its offset.
    Classes::Add<Outline>("Outline")
        .Attribute("outlineColor", &Outline::SetColor)
        .Attribute("outline", &Outline::SetDistance);
    Classes::Add<Shadow>("Shadow")
        .Attribute("shadowColor", &Shadow::SetColor)
        .Attribute("shadow", &Shadow::SetOffset);
}

void AddViews() {
    Classes::Add<Camera>("Camera")
        .Attribute("view", &Camera::SetSize)
        .Attribute("depth", &Camera::SetDepth)
        .Attribute("layers", &Camera::SetLayers)
        .Attribute("background", &Camera::SetBackground);
    // Here, too, attributes and setters differ in name: `order` goes to SetSorting and
    // `canvasTouch` to SetTouchable.
    Classes::Add<Canvas>("Canvas")
        .Attribute("order", &Canvas::SetSorting)
        .Attribute("inWorld", &Canvas::SetInWorld)
        .Attribute("canvasTouch", &Canvas::SetTouchable);
    Classes::Add<CanvasGroup>("CanvasGroup")
        .Attribute("groupAlpha", &CanvasGroup::SetAlpha)
        .Attribute("interactable", &CanvasGroup::SetInteractable)
        .Attribute("blocksTouches", &CanvasGroup::SetBlocksTouches);
    Classes::Add<Mask>("Mask")
        .Attribute("showsMask", &Mask::SetShowsItself)
        .Attribute("rectangle", &Mask::SetRectangle);
}

void AddSoundAndPages() {
    Classes::Add<AudioSource>("AudioSource")
        .Attribute("volume", &AudioSource::SetVolume)
        .Attribute("muted", &AudioSource::SetMuted)
        .Attribute("loop", &AudioSource::SetLooping);
    Classes::Add<WebView>("WebView");
}

}  // namespace

// Declared outside the unnamed namespace on purpose: inside it they would be other functions,
// private to this one, and the program wouldn't link.
void AddControlClasses();
void AddMotionClasses();

void Classes::AddEngineClasses() {
    // Stays set for the whole registration, so a new group of engine classes has to be added
    // before it is cleared below.
    addingEngine_ = true;
    AddPictures();
    AddViews();
    AddSoundAndPages();
    AddControlClasses();
    AddMotionClasses();
    addingEngine_ = false;
}

}  // namespace engine
