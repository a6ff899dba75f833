namespace Dizi.Game.Sprite;

/// <summary>The units of one camp. The searches only see the active ones, while idle ones wait to be reused.</summary>
public sealed partial class SpriteController(Func<Transform> root)
{
    readonly OrderedDictionary<int, TActor> active = [];

    /// <summary>Idle units. The one that became idle last is at the end.</summary>
    readonly List<TActor> idle = [];

    readonly Dictionary<SoliderAreaEnum, List<TActor>> areaSpriteTypeDic = [];

    /// <summary>The active units, in the order in which they became active.</summary>
    public OrderedDictionary<int, TActor>.ValueCollection Active => active.Values;

    /// <summary>Activates an idle unit of the right type, or a new one. The caller still has to give it the data.</summary>
    public T CreateSprite<T>(SpriteData data) where T : TActor, new()
    {
        var reused = AcquireIdle(data.SpriteType, other => other.GetType() == typeof(T));
        var unit = (T?)reused ?? new T();
        unit.DebugName = $"{data.Id}";
        unit.sceneObject.Name = unit.DebugName;
        unit.sceneObject.SetParent(root().SceneObject);
        RemoveAreaSprite(unit);
        UpdateActiveSprite(unit, data.Id);
        return unit;
    }

    /// <summary>Takes the last unit of that type that became idle. Summons are only returned if they are requested by type.</summary>
    public T? GetIdleSprite<T>(int spriteType) where T : TActor
    {
        bool wantsSummon = typeof(T) == typeof(TSummon);
        return (T?)AcquireIdle(spriteType, unit => unit is T && unit is TSummon == wantsSummon);
    }

    public void UpdateActiveSprite(TActor unit, int id)
    {
        unit.Reset();
        active[id] = unit;
        BattleFrame.EnsureRunning();
    }

    public TActor? GetActiveSprite(int spriteType, int id) =>
        active.TryGetValue(id, out var unit) && unit.Data.SpriteType == spriteType ? unit : null;

    public int FindActiveSpriteCount() => active.Count;

    /// <summary>Appends the units that are standing.</summary>
    public void FindAllActiveSprites(List<TActor> into)
    {
        foreach (var unit in Active)
            if (unit.IsStanding) into.Add(unit);
    }

    public void SetIdleSprite(TActor unit)
    {
        if (unit.IsDestroy || idle.Contains(unit)) return;

        active.Remove(unit.Data.Id);
        RemoveAreaSprite(unit);
        idle.Add(unit);
        unit.StateComp.StopFight();
        unit.EffectComp.Reset();
        unit.VisibleComp.Visible = false;
    }

    /// <summary>Makes all active units idle.</summary>
    public void RecoveryActiveSprite()
    {
        foreach (var unit in Active.ToArray()) SetIdleSprite(unit);
    }

    /// <summary>Makes all idle units active again. They stay hidden until they are reset.</summary>
    public void RecoveryIdleSprite()
    {
        foreach (var unit in idle) active[unit.Data.Id] = unit;
        idle.Clear();
    }

    public void ClearSprite(TActor unit)
    {
        active.Remove(unit.Data.Id);
        idle.Remove(unit);
        RemoveAreaSprite(unit);
    }

    public void DestroyAllSprites()
    {
        foreach (var unit in (TActor[])[.. Active, .. idle]) unit.Dispose();
        active.Clear();
        idle.Clear();
        areaSpriteTypeDic.Clear();
        UpdateMapBox();
    }

    /// <summary>Registers a unit under its current area, and removes it from any other.</summary>
    public void AddToArea(SoliderAreaEnum area, TActor unit)
    {
        RemoveAreaSprite(unit);

        // Previews take no part in the fight, so they must not be chosen as targets.
        if (!active.ContainsKey(unit.Data.Id)) return;

        areaSpriteTypeDic.GetOrAdd(area).Add(unit);
    }

    public void RemoveAreaSprite(TActor unit)
    {
        foreach (var units in areaSpriteTypeDic.Values) units.Remove(unit);
    }

    public void ClearAreaSprite() => areaSpriteTypeDic.Clear();

    /// <summary>Includes units that have fallen, until they become idle.</summary>
    public int FindAreaSpriteCount(SoliderAreaEnum area) => areaSpriteTypeDic.GetValueOrDefault(area)?.Count ?? 0;

    TActor? AcquireIdle(int spriteType, Predicate<TActor> fits)
    {
        idle.RemoveAll(unit => unit.sceneObject == null || unit.IsDestroy);
        int place = idle.FindLastIndex(unit => unit.Data.SpriteType == spriteType && fits(unit));
        if (place < 0) return null;

        var found = idle[place];
        idle.RemoveAt(place);
        return found;
    }
}
