namespace Game.Effect;

// What an effect keeps for one use: its sound, its size, and the time in which it fades.

public sealed class TSEffectDelayDestoryControl(TSEffect1 effect)
{
    NTimer.Timer? fading;

    /// <summary>Called when the effect has hit. It ends now, or stands still while its particles and trails play out.</summary>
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

/// <summary>Sizes the listed parts for one use.</summary>
public sealed class TSEffectScale(TSEffect1 effect)
{
    float applied = 1;

    /// <summary>Counts from the size in the template, not from the last one.</summary>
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
