using Game.Effect;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Sprite.Fight;

// How a blow and the end of a level are seen.
public sealed partial class FightManager
{
    /// <summary>How far a hit throws a monster back, in world units.</summary>
    const float moveDis = .4f;

    /// <summary>How many seconds it flies, and how many it takes to come back.</summary>
    const float jumpTime = .25f, jumpEnd = .3f;

    /// <summary>What a hit may do to a figure, besides the flash.</summary>
    const int KnocksDown = 1, PushesBack = 2;

    const float EndEffectSeconds = 2;

    static readonly Color redFlash = new(1, .45f, .4f), whiteFlash = new(1, .8f, .55f);

    EffectInfo? winEffect, loseEffect;

    /// <summary>A place above the road, on which a boss leaves his chest.</summary>
    static Vector3 EndEffectPlace => new(0, Screen.IsWide ? 740 : 560, 0);

    public void ColorChangeAndHitEffect(CR8Skill skill, TActor attacker, TActor target)
    {
        if (target.Data.IsDie) return;

        if (skill.HitCameraAni == 1) CameraShakeUtils.ShakeCamera();

        // 1 is a red flash with a hop, 2 a white one with a hop, 3 red, 4 white.
        bool hops = skill.ColorChange is 1 or 2;
        bool isRed = skill.ColorChange is 1 or 3;
        if (hops && target is { Data.IsBoss: false, HitComp.IsMoving: false })
        {
            RaiseDust(target);
            ThrowBack(attacker, target, moveDis, jumpTime, jumpEnd);
        }

        if (skill.ColorChange > 0) target.HitComp.ChangeColor(isRed ? redFlash : whiteFlash);
        if (target.Data.IsBoss) return;

        if (skill.HitAni == KnocksDown)
            KnockDown(target);
        else if (skill.HitAni == PushesBack)
            ThrowBack(attacker, target, distance: .8f, away: .4f, back: .1f);
    }

    /// <summary>Shows and sounds the end of a level, if the player looks at the field.</summary>
    public void ShowFightEndEffect(bool isWin)
    {
        if (!MainTabs.IsAtBoard) return;

        GameAudio.PlayAudioInQ5R8(isWin ? AudioConst.SOUND_UI_WIN : AudioConst.SOUND_UI_LOST);
        winEffect ??= EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_WIN);
        loseEffect ??= EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_DEFEAT);
        var effect = isWin ? winEffect : loseEffect;
        effect.UpdateEffectPos(UIMainPopup.I!.FieldEffectRoot, EndEffectPlace, Vector3.One);
        effect.Tseffect.Alive?.IsAutoDestory = true;
        effect.PlayEffect(EndEffectSeconds);
    }

    /// <summary>Throws the figure back. The monster itself waits where it was.</summary>
    /// <param name="away">Seconds for the way out, as <paramref name="back"/> for the way back.</param>
    static void ThrowBack(TActor attacker, TActor target, float distance, float away, float back)
    {
        var direction = Vector3Utils.GetVector3Dir(attacker.WorldPos, target.WorldPos, isNormalized: true);
        target.HitComp.ThrowBack(direction * distance, away, back);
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
