namespace Render;

/// <summary>A callback that is triggered while an effect is running at a building.</summary>
public sealed class BEffectTimeLineData
{
    /// <summary>Seconds until the callback is triggered, and between repetitions.</summary>
    public float invockTime;

    /// <summary>Whether the callback is repeated.</summary>
    public bool cycle;

    public Action? callBack;

    /// <summary>Seconds since the callback was added or last triggered.</summary>
    internal float elapsedTime;
}

/// <summary>
/// The effects at a building in the player's own city. They are all hidden together with the building, but only permanent ones are shown
/// again.
/// </summary>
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

    /// <param name="lifeTime">Seconds after which the effect ends; 0 to keep it.</param>
    /// <param name="key">Null to generate a key. At each building, an effect can only run once per key.</param>
    /// <param name="offset">The position of the effect relative to the building.</param>
    /// <param name="place">A fixed position in the world; null to attach the effect to the building.</param>
    /// <returns>The key.</returns>
    public string ShowBuildingEffect(int id, float lifeTime, string? key = null, Vector3 offset = default, Vector3? place = null)
    {
        key ??= $"effect_{gid++}_{building.CfgId}";
        bool isShown = effects.Exists(shown => shown.Id == id && shown.Key == key);
        if (isShown || building.AnchorEffect.Alive is not { } anchor) return key;
        if (EffectManager.I.CreateEffect(id, lifeTime) is not { } effect) return key;

        var added = new BuildingEffect(id, key, effect, IsPermanent: lifeTime <= 0);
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

    public void HideBuildingEffect(string key) => Hide(effects.FindAll(shown => shown.Key == key && shown.IsPermanent));

    public void HideBuildingEffect(int id) => Hide(effects.FindAll(shown => shown.Id == id));

    public void ShowAllInUseBEffect()
    {
        foreach (var shown in effects)
            if (shown.IsPermanent) shown.Effect.Active = true;
    }

    public void HideAllInUseBEffect()
    {
        foreach (var shown in effects) shown.Effect.Active = false;
    }

    /// <summary>Does nothing if there is no effect with this key.</summary>
    public void AddTimeLineData(string key, BEffectTimeLineData timeLineData) =>
        effects.FindLast(shown => shown.Key == key)?.TimeLine.Add(timeLineData);

    /// <summary>Ends all effects. Called when the building is removed.</summary>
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
        // A callback may end effects, even its own, so the list can get shorter during the loop.
        for (int i = effects.Count - 1; i >= 0; i--)
            if (i < effects.Count) effects[i].Advance(deltaTime);
    }

    sealed record BuildingEffect(int Id, string Key, Effect Effect, bool IsPermanent)
    {
        public List<BEffectTimeLineData> TimeLine { get; } = [];

        public void Advance(float deltaTime)
        {
            for (int i = 0; i < TimeLine.Count; i++)
            {
                var next = TimeLine[i];
                next.elapsedTime += deltaTime;
                if (next.elapsedTime <= next.invockTime) continue;

                next.elapsedTime = 0;
                if (!next.cycle) TimeLine.RemoveAt(i--);
                next.callBack?.Invoke();
            }
        }
    }
}
