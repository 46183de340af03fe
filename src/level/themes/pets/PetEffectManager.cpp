/*
 * Hangs the particles of a pet effect on a figure's nodes, starts its sound and animation, and
 * keeps the whole set under a number. CreateVfx builds parts and sound; Create calls it, then adds
 * the animation and a timer for its end. Both store the set in one shared table, from which
 * Destroy takes it out and releases it. The end of the animation only tells the caller: parts and
 * sound stay until Destroy gets the number.
 */
#include "level/themes/pets/PetEffectManager.h"

#include "app/core/DebugUtil.h"
#include "app/util/StringExtension.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Singleton.h"
#include "engine/motion/Particles.h"
#include "level/themes/pets/PetModel.h"
#include "player/flights/ParticalOrderInLayer.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

namespace {

struct ShownEffect {
    std::vector<Ref<Node>> Parts;
    Tween End;
    int SoundId = -1;

    // The timer is killed first, so its callback can't come once the parts are gone. A part's
    // reference may be empty by now, hence the check.
    void Release() {
        End.Kill();
        for (const Ref<Node>& part : Parts) {
            if (part) part->Destroy();
        }
        if (SoundId > 0) AudioManager::StopSoundById(SoundId);
    }
};

struct ShownEffects : Singleton<ShownEffects> {
    std::map<int, ShownEffect> ById;
    // Raised before use, so the first effect gets 1 and no number is mistaken for NoEffect.
    int LastId = 0;
};

// The lists beside Vfx may be shorter than it; a missing entry reads as empty text.
std::string TextAt(const List<std::string>& texts, size_t index) { return index < texts.size() ? texts[index] : ""; }

void Recolour(Node& part, const std::string& path, const std::string& colour) {
    // "FF8800" passes; "#FF8800" has seven characters, and the part keeps the colour of its
    // template.
    bool isColour = (colour.size() == 6 || colour.size() == 8) && std::ranges::all_of(colour, ::isxdigit);
    Ref<Particles> particles = part.Get<Particles>(path);
    if (particles && isColour) particles->From = StringExtension::HexToColor(colour);
}

// False: there is nothing to hang it on, and the whole effect is given up.
bool AddPart(ShownEffect& effect, Node& root, const PetModel::PetEffect& row, size_t index) {
    std::string path = PetModel::TemplateFolder + row.Vfx[index], dummy = TextAt(row.Dummy, index);
    auto pattern = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    if (!pattern) {
        DebugUtil::LogError("the vfx [{0}] cannot be found", path);
        // Only this part is left out; the others are still made.
        return true;
    }
    Ref<Node> hook = root.Find(dummy);
    if (!hook) {
        DebugUtil::LogError("the dummy [{0}] cannot be found", dummy);
        return false;
    }
    std::unique_ptr<Node> part = pattern->Make();
    part->GetOrAdd<ParticalOrderInLayer>();
    Recolour(*part, TextAt(row.VfxColorPath, index), TextAt(row.VfxColor, index));
    // The hook owns the part from here on; the effect keeps a reference to destroy it by.
    effect.Parts.push_back(hook->Adopt(std::move(part)));
    return true;
}

}  // namespace

int PetEffectManager::CreateVfx(Node& root, const std::string& effectId) {
    Row<PetModel::PetEffect> row = PetModel::Instance().EffectGet(effectId);
    if (!row) return NoEffect;
    ShownEffect effect;
    for (size_t i = 0; i < row->Vfx.size(); ++i) {
        if (row->Vfx[i].empty() || AddPart(effect, root, *row, i)) continue;
        // The parts already hung are in no table yet, so no number could ever reach them: they
        // have to go now.
        effect.Release();
        return NoEffect;
    }
    if (!row->Sfx.empty()) effect.SoundId = AudioManager::PlaySound(row->Sfx);
    ShownEffects& shown = ShownEffects::Instance();
    shown.ById[++shown.LastId] = std::move(effect);
    return shown.LastId;
}

int PetEffectManager::Create(Node& root, OssaController& figure, const std::string& effectId, float startTime,
                             bool init, Action onComplete) {
    int id = CreateVfx(root, effectId);
    if (id == NoEffect) return id;
    Row<PetModel::PetEffect> row = PetModel::Instance().EffectGet(effectId);
    figure.PlayPetAnim(row->Anim, startTime, init);
    // An AnimTime of 0 means the length of the running animation, so the figure must have been
    // started before this. If that is 0 too, onComplete isn't called.
    float seconds = row->AnimTime != 0 ? row->AnimTime : figure.CurrentDuration();
    if (seconds > 0) ShownEffects::Instance().ById[id].End = Tween::Call(seconds, std::move(onComplete), true);
    return id;
}

void PetEffectManager::Destroy(int id) {
    if (id < 0 || !ShownEffects::HasInstance()) return;  // at the end of the game they go before the pets
    // Taken out of the table before its release: a second call with the same number logs an error
    // and releases nothing twice.
    auto effect = ShownEffects::Instance().ById.extract(id);
    if (!effect) return DebugUtil::LogError("the effect of id {0} cannot be found", id);
    effect.mapped().Release();
}
