using System.Diagnostics.CodeAnalysis;
using Game.Effect;

namespace Dizi.Game.Comp;

/// <summary>Lends effect objects by path. It loads only as many of each as are ever shown at once.</summary>
public sealed class SpriteEffectMgr : Ins<SpriteEffectMgr>
{
    /// <summary>A release that is due sooner than this happens at once.</summary>
    const float ShortestDelay = .1f;

    readonly Dictionary<string, Stack<TSEffect1>> free = [];
    readonly Dictionary<TSEffect1, CacheEffect> lent = [];

    /// <summary>A new effect under the effect root; null if the template is missing or is no effect.</summary>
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
    /// Gives the effect shown. It comes back by itself after <paramref name="autoReleaseTime"/> seconds, if that is above 0.
    /// </summary>
    public bool TryGetEffect(string path, [NotNullWhen(true)] out TSEffect1? effect, float autoReleaseTime = -1)
    {
        effect = TakeFree(path).Alive ?? LoadEffect(path);
        if (effect == null) return false;

        effect.EffectActiveControl.ShowObjActivity(true);
        lent[effect] = new(path, autoReleaseTime > 0 ? Clock.ExactTime + autoReleaseTime : double.PositiveInfinity);
        return true;
    }

    /// <summary>An effect that wasn't lent by this cache is ignored.</summary>
    public void ReleaseEffect(TSEffect1 effect, float delay = 0)
    {
        if (!lent.TryGetValue(effect, out var loan)) return;

        if (delay > ShortestDelay)
            lent[effect] = loan with { ReleaseTime = Clock.ExactTime + delay };
        else
            TakeBack(effect, loan);
    }

    /// <summary>Takes all effects back.</summary>
    public void Reset()
    {
        foreach (var (effect, loan) in lent) TakeBack(effect, loan);
    }

    /// <summary>Destroys all effects, lent or not.</summary>
    public void Dispose()
    {
        Reset();
        foreach (var effect in free.Values.SelectMany(effects => effects))
            effect.Alive?.SceneObject.Destroy();
        free.Clear();
    }

    internal void Update()
    {
        foreach (var (effect, loan) in lent)
            if (effect == null || Clock.HasReached(loan.ReleaseTime)) TakeBack(effect!, loan);
    }

    TSEffect1? TakeFree(string path)
    {
        var effects = free.GetOrAdd(path);

        while (effects.TryPop(out var effect))
            if (effect != null) return effect;
        return null;
    }

    void TakeBack(TSEffect1 effect, CacheEffect loan)
    {
        lent.Remove(effect);
        if (effect == null) return;

        effect.OnClear();
        effect.EffectActiveControl.ShowObjActivity(false);
        effect.SceneObject.SetParent(GameInstance.EffectRootTran.SceneObject, keepPlace: false);
        free[loan.Path].Push(effect);
    }

    readonly record struct CacheEffect(string Path, double ReleaseTime);
}
