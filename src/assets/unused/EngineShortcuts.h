/*
 * Small static helpers for particles, animation clips, resource ids and placeholder files. They
 * keep no state, and the particle helpers pass over empty references, so callers needn't check
 * them first.
 */
#pragma once
#include <optional>
#include <vector>

#include "app/core/DebugUtil.h"
#include "engine/data/Files.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"

namespace Framework {

struct ParticleSystemUtils {
    static void Play(const Ref<Particles>& particles) {
        if (particles) particles->Play();
    }
    static void Play(const std::vector<Ref<Particles>>& all) {
        // Each entry goes through the overload for one, which skips the empty ones.
        for (auto& particles : all) Play(particles);
    }
    static void Stop(const Ref<Particles>& particles) {
        if (particles) particles->Stop();
    }
    static void Stop(const std::vector<Ref<Particles>>& all) {
        for (auto& particles : all) Stop(particles);
    }
};

struct RunOSType {
    static constexpr bool IsAndroid = true, IsEditor = false, IsIOS = false;
};

}  // namespace Framework

struct AnimatorUtils {
    // The length of the clip of exactly that name.
    static std::optional<float> GetClipInfo(const Animator& animator, const std::string& clipName) {
        // Has is asked first so that a missing clip comes back as no value and can't be mistaken
        // for a length.
        return animator.Has(clipName) ? std::optional(animator.Length(clipName)) : std::nullopt;
    }
};

struct CommonResUtils {
    // Local and remote ids are the same number here, in both directions.
    static int GetRemoteResMapId(int localId) { return localId; }
    static int GetLocalResMapId(int remoteId) { return remoteId; }

    // An empty folder gets no bundle.
    static void AddPlaceholderFile(const std::string& path) {
        const std::string file = path + "/placeholder.txt";
        // A file that is already there stays untouched, so a second call for the same folder
        // writes and logs nothing.
        if (Files::Has(Folder::Downloads, file)) return;
        if (Files::Write(Folder::Downloads, file, "this is a placeholder_file for buildAssetBundles\n") ==
            FileResult::Done) {
            Ferrunkit::DebugUtil::Log("成功创建{0}", path);
        }
    }
};
