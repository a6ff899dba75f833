namespace Game.Effect;

// State that an effect keeps for a single use: its fade-out, scale and sound.

public sealed class TSEffectDelayDestoryControl(TSEffect1 effect)
{
    NTimer.Timer? fading;

    /// <summary>Hides the effect at once or, if it has a fade-out, stops it and lets its particles and trails fade first.</summary>
    public void OnCollision()
    {
        if (effect.DelayDestoryTime <= 0)
        {
            effect.OnHideSceneObject();
            return;
        }

        effect.EffectActiveControl.SetImmediateObjActive(false);
        effect.EffectActiveControl.EffectEnable(false);
        effect.EffectParticleControl.ParticleSystemEmissionEnable(false);
        NTimer.CountDownNoPool(ref fading, effect.DelayDestoryTime, effect.OnHideSceneObject);
    }

    public void Clear() => NTimer.SafeDestroy(ref fading);
}

/// <summary>Scales the listed parts for a single use.</summary>
public sealed class TSEffectScale(TSEffect1 effect)
{
    float applied = 1;

    /// <summary>The scale is relative to the size in the template, not to the current size.</summary>
    public void EnableScale(float scale)
    {
        if (effect.scale_type == TSEffect1.EffectScaleTypeEnum.NONE || scale == applied || scale == 0) return;

        foreach (var part in effect.scale_tran_list) part.Alive?.LocalScale *= scale / applied;
        applied = scale;
    }

    public void ResetScale() => EnableScale(1);
}

public sealed class TSEffectSound(TSEffect1 effect)
{
    int playing = Dizi.BattleSound.None;

    public void InitSound() => playing = Dizi.BattleSound.Play(effect.SoundID);

    public void Clear()
    {
        Dizi.BattleSound.Stop(playing);
        playing = Dizi.BattleSound.None;
    }
}
