using Game.Effect;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Sprite.Fight;

// Visual effects of hits and at the end of a level.
public sealed partial class FightManager
{
    /// <summary>Distance of the knock-back for ColorChange 1 and 2, in world units. No skill in the table has these values.</summary>
    const float KnockBackDistance = .4f;

    /// <summary>Duration of that knock-back and of the return, in seconds.</summary>
    const float KnockBackSeconds = .25f, ReturnSeconds = .3f;

    /// <summary>Values of HitAni: what a hit does to the target in addition to the flash.</summary>
    const int KnockDownHit = 1, PushBackHit = 2;

    const float EndEffectSeconds = 2;

    static readonly Color redFlash = new(1, .45f, .4f), whiteFlash = new(1, .8f, .55f);

    EffectInfo? winEffect, loseEffect;

    /// <summary>Position of the win and lose effects on the main screen.</summary>
    static Vector3 EndEffectPosition => new(0, Screen.IsWide ? 740 : 560, 0);

    public void ColorChangeAndHitEffect(CR8Skill skill, TActor attacker, TActor target)
    {
        if (target.Data.IsDie) return;

        if (skill.HitCameraAni == 1) CameraShakeUtils.ShakeCamera();

        // Values of ColorChange: 1 = red flash and knock-back, 2 = white flash and knock-back, 3 = red flash, 4 = white flash.
        bool knocksBack = skill.ColorChange is 1 or 2;
        bool isRed = skill.ColorChange is 1 or 3;
        if (knocksBack && target is { Data.IsBoss: false, HitComp.IsMoving: false })
        {
            RaiseDust(target);
            KnockBack(attacker, target, KnockBackDistance, KnockBackSeconds, ReturnSeconds);
        }

        if (skill.ColorChange > 0) target.HitComp.ChangeColor(isRed ? redFlash : whiteFlash);
        if (target.Data.IsBoss) return;

        if (skill.HitAni == KnockDownHit)
            KnockDown(target);
        else if (skill.HitAni == PushBackHit)
            KnockBack(attacker, target, distance: .8f, away: .4f, back: .1f);
    }

    /// <summary>Plays the effect and sound for the end of a level, if the field is visible.</summary>
    public void ShowFightEndEffect(bool isWin)
    {
        if (!MainTabs.IsAtBoard) return;

        GameAudio.PlayAudioInQ5R8(isWin ? AudioConst.SOUND_UI_WIN : AudioConst.SOUND_UI_LOST);
        winEffect ??= EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_WIN);
        loseEffect ??= EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_DEFEAT);
        var effect = isWin ? winEffect : loseEffect;
        effect.UpdateEffectPos(UIMainPopup.I!.FieldEffectRoot, EndEffectPosition, Vector3.One);
        effect.Tseffect.Alive?.IsAutoDestory = true;
        effect.PlayEffect(EndEffectSeconds);
    }

    /// <summary>Knocks the target's model back. The actor itself doesn't move.</summary>
    /// <param name="away">Duration of the knock-back in seconds; <paramref name="back"/> is that of the return.</param>
    static void KnockBack(TActor attacker, TActor target, float distance, float away, float back)
    {
        var direction = Vector3Utils.GetVector3Dir(attacker.WorldPos, target.WorldPos, isNormalized: true);
        target.HitComp.KnockBack(direction * distance, away, back);
    }

    static void KnockDown(TActor target)
    {
        if (target.HitComp.IsMoving) return;

        target.HitComp.PlaySoliderDown();
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SHELVE_1);
        RaiseDust(target);
    }

    static void RaiseDust(TActor target) =>
        EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_SOLDIER_MOVE).PlayEffect(target, target.WorldPos);

    void ClearEndEffects()
    {
        foreach (var effect in new[] { winEffect, loseEffect })
        {
            effect?.ResetEffect();
            EffectManager.I.RecycleEffectInfo(effect);
        }

        winEffect = null;
        loseEffect = null;
    }
}
