using System.Diagnostics.CodeAnalysis;
using Game.Effect;

namespace Dizi.Game.Comp;

/// <summary>A pool of effect objects by path.</summary>
public sealed class SpriteEffectMgr : Ins<SpriteEffectMgr>
{
    /// <summary>Releases with a delay of at most this many seconds happen immediately.</summary>
    const float MinDelay = .1f;

    readonly Dictionary<string, Stack<TSEffect1>> free = [];
    readonly Dictionary<TSEffect1, CacheEffect> inUse = [];

    /// <summary>Loads a new effect under the effect root. Returns null if the template is missing or isn't an effect.</summary>
    public static TSEffect1? LoadEffect(string path)
    {
        if (BattleAssets.Load(path, "特效资源没有找到 ").Alive is not { } copy) return null;

        copy.SetParent(GameInstance.EffectRootTran.SceneObject);
        if (copy.Find<TSEffect1>() is { } effect) return effect;

        BattleAssets.Report($"特效对象没有找到TSEffect1脚本. {copy.Name}, {path}");
        copy.Destroy();
        return null;
    }

    /// <summary>
    /// Returns a visible effect. It is released automatically after <paramref name="autoReleaseTime"/> seconds if that is above 0.
    /// </summary>
    public bool TryGetEffect(string path, [NotNullWhen(true)] out TSEffect1? effect, float autoReleaseTime = -1)
    {
        effect = AcquireFree(path).Alive ?? LoadEffect(path);
        if (effect == null) return false;

        effect.EffectActiveControl.ShowObjActivity(true);
        inUse[effect] = new(path, autoReleaseTime > 0 ? Clock.ExactTime + autoReleaseTime : double.PositiveInfinity);
        return true;
    }

    /// <summary>Has no effect on objects that aren't from this pool.</summary>
    public void ReleaseEffect(TSEffect1 effect, float delay = 0)
    {
        if (!inUse.TryGetValue(effect, out var loan)) return;

        if (delay > MinDelay)
            inUse[effect] = loan with { ReleaseTime = Clock.ExactTime + delay };
        else
            ReturnToPool(effect, loan);
    }

    /// <summary>Releases all effects.</summary>
    public void Reset()
    {
        foreach (var (effect, loan) in inUse) ReturnToPool(effect, loan);
    }

    /// <summary>Destroys all effects, including those in use.</summary>
    public void Dispose()
    {
        Reset();
        foreach (var effect in free.Values.SelectMany(effects => effects))
            effect.Alive?.SceneObject.Destroy();
        free.Clear();
    }

    internal void Update()
    {
        foreach (var (effect, loan) in inUse)
            if (effect == null || Clock.HasReached(loan.ReleaseTime)) ReturnToPool(effect!, loan);
    }

    TSEffect1? AcquireFree(string path)
    {
        var effects = free.GetOrAdd(path);

        while (effects.TryPop(out var effect))
            if (effect != null) return effect;
        return null;
    }

    void ReturnToPool(TSEffect1 effect, CacheEffect loan)
    {
        inUse.Remove(effect);
        if (effect == null) return;

        effect.OnClear();
        effect.EffectActiveControl.ShowObjActivity(false);
        effect.SceneObject.SetParent(GameInstance.EffectRootTran.SceneObject, keepPlace: false);
        free[loan.Path].Push(effect);
    }

    readonly record struct CacheEffect(string Path, double ReleaseTime);
}
