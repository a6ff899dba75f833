namespace Render;

/// <summary>Something that happens while an effect runs at a building.</summary>
public sealed class BEffectTimeLineData
{
    /// <summary>How many seconds pass until it happens, and then from one time to the next.</summary>
    public float invockTime;

    /// <summary>Whether it happens again and again, not only once.</summary>
    public bool cycle;

    public Action? callBack;

    /// <summary>How many seconds have passed since it was added, or has last happened.</summary>
    internal float startTime;
}

/// <summary>The effects at a building of the player's own city. Those that stay are hidden while the building is.</summary>
public sealed class BuildingEffectMgr
{
    static int gid;

    readonly RBuilding building;
    readonly List<BuildingEffect> effects = [];

    public BuildingEffectMgr(RBuilding building)
    {
        this.building = building;
        FrameUpdateMgr.RegisterRenderingUpdate(this, Update);
    }

    /// <param name="lifeTime">Seconds after which it goes by itself; 0 keeps it.</param>
    /// <param name="key">The effect is hidden again by this key; null makes one. At one building an effect runs once under a key.</param>
    /// <param name="offset">Where the effect is, seen from the middle of the building.</param>
    /// <param name="place">A place in the world, where the effect stays by itself; null for one that hangs on the building.</param>
    /// <returns>The key.</returns>
    public string ShowBuildingEffect(int id, float lifeTime, string? key = null, Vector3 offset = default, Vector3? place = null)
    {
        key ??= $"effect_{gid++}_{building.CfgId}";
        bool isShown = effects.Exists(shown => shown.Id == id && shown.Key == key);
        if (isShown || building.AnchorEffect.Alive is not { } anchor) return key;
        if (EffectManager.I.CreateEffect(id, lifeTime) is not { } effect) return key;

        var added = new BuildingEffect(id, key, effect, Stays: lifeTime <= 0);
        effect.DestroyCallback = () => effects.Remove(added);
        if (place is { } spot)
        {
            effect.Position = spot;
        }
        else
        {
            effect.Parent = anchor;
            effect.LocalPosition = offset;
        }

        effect.LocalScale = Vector3.One;
        effects.Add(added);
        return key;
    }

    public void HideBuildingEffect(string key) => Hide(effects.FindAll(shown => shown.Key == key && shown.Stays));

    public void HideBuildingEffect(int id) => Hide(effects.FindAll(shown => shown.Id == id));

    public void ShowAllInUseBEffect()
    {
        foreach (var shown in effects)
            if (shown.Stays) shown.Effect.Active = true;
    }

    public void HideAllInUseBEffect()
    {
        foreach (var shown in effects) shown.Effect.Active = false;
    }

    /// <summary>Does nothing when no effect runs under the key.</summary>
    public void AddTimeLineData(string key, BEffectTimeLineData timeLineData) =>
        effects.FindLast(shown => shown.Key == key)?.TimeLine.Add(timeLineData);

    /// <summary>Ends all effects, when their building goes.</summary>
    public void Destroy()
    {
        FrameUpdateMgr.UnregisterRenderingUpdate(this);
        Hide([.. effects]);
    }

    static void Hide(List<BuildingEffect> ended)
    {
        foreach (var shown in ended) EffectManager.I.RemoveEffect(shown.Effect.GId, destroy: false);
    }

    void Update(float deltaTime)
    {
        // A callback may end effects, even its own, so the list may become shorter meanwhile.
        for (int i = effects.Count - 1; i >= 0; i--)
            if (i < effects.Count) effects[i].Advance(deltaTime);
    }

    sealed record BuildingEffect(int Id, string Key, Effect Effect, bool Stays)
    {
        public List<BEffectTimeLineData> TimeLine { get; } = [];

        public void Advance(float deltaTime)
        {
            for (int i = 0; i < TimeLine.Count; i++)
            {
                var next = TimeLine[i];
                next.startTime += deltaTime;
                if (next.startTime <= next.invockTime) continue;

                next.startTime = 0;
                if (!next.cycle) TimeLine.RemoveAt(i--);
                next.callBack?.Invoke();
            }
        }
    }
}
