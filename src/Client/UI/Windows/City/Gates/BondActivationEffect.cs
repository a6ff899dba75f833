namespace UI;

/// <summary>Animation for sealing a bond: its card shakes, then its bonuses light up. Clicks are blocked until it ends.</summary>
sealed class BondActivationEffect(SceneObject touchMask, SceneObject cardEffect, BondBonuses bonuses)
{
    const float CardSeconds = 2.2f, GlowSeconds = 1.5f, GrowSeconds = .2f, TintSeconds = 1;

    /// <summary>Enlargement of the bonuses while they turn gold.</summary>
    const float Growth = .2f;

    /// <summary>Front of the card whose bond is being sealed; null if there is none.</summary>
    SceneObject? face;

    Tween? sequence;

    public bool IsRunning => face != null;

    public void Play(SceneObject cardFace, Action then)
    {
        Stop();
        face = cardFace;
        touchMask.Active = true;
        cardEffect.Active = true;
        face.Child("effect2").Active = true;
        face.Get<Animation>().Play();
        GameAudio.PlayAudioInQ5R8(AudioID.UiCardBondActivatedCrack);

        sequence = Tween.Chain(
            Tween.Pause(CardSeconds).OnEnd(() => cardFace.Transform.LocalEuler = Vector3.Zero),
            Tween.Pause(GlowSeconds).OnEnd(LightUpBonuses),
            Tween.Run(bonuses.rootObj, GrowSeconds, part => bonuses.Resize(1 + Growth * part)),
            Tween.Run(bonuses.rootObj, TintSeconds, bonuses.Tint),
            Tween.Run(bonuses.rootObj, GrowSeconds, part => bonuses.Resize(1 + Growth * (1 - part))).OnEnd(then));
    }

    public void Stop()
    {
        sequence?.Kill();
        StopCardEffects();
        touchMask.Active = false;
        face = null;
    }

    void LightUpBonuses()
    {
        StopCardEffects();
        bonuses.PlaySparks();
        GameAudio.PlayAudioInQ5R8(AudioID.UiCardBondActivatedShimmer);
    }

    void StopCardEffects()
    {
        face.Alive?.Child("effect2").Active = false;
        cardEffect.Active = false;
    }
}
