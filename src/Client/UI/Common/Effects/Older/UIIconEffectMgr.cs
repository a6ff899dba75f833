namespace UI;

/// <summary>Starts the small effect windows, and keeps finished ones for reuse.</summary>
public static class UIIconEffectMgr
{
    const int MaxPooled = 50;

    static readonly List<UIIconEffect> iconPool = [];
    static readonly List<UITxtEffect> txtPool = [];
    static readonly List<UIParticleEffect> particlePool = [];

    /// <summary>Icons pop out of a point and fall to another.</summary>
    public static void CreateIconEffect(long displayKey, int num, Vector3 startPos, Vector3 endPos, bool needRotation = false)
    {
        var data = new UIIconEffect.IconEffData { DisplayKey = displayKey, Start = startPos, End = endPos, NeedRotation = needRotation };
        Start(iconPool, num, data, () => new(data));
    }

    /// <summary>Shows a note with two lines, each with an icon and a text. Both lists need two entries.</summary>
    public static void CreateIconTxtEffect(IReadOnlyList<long> displayKeys, IReadOnlyList<string> descs, Vector2 pos)
    {
        var data = new UITxtEffect.TxtIconData { Pos = new(pos, 0) };
        if (displayKeys.Count >= 2)
        {
            data.DisplayKey1 = displayKeys[0];
            data.DisplayKey2 = displayKeys[1];
        }

        if (descs.Count >= 2)
        {
            data.Txt1 = descs[0];
            data.Txt2 = descs[1];
        }

        Start(txtPool, 1, data, () => new(data));
    }

    /// <summary>Moves a light from one point to another.</summary>
    public static void CreateUIParticleEffect(Vector3 startPos, Vector3 endPos)
    {
        var data = new UIParticleEffect.ParticleEffectData { Start = startPos, End = endPos };
        Start(particlePool, 1, data, () => new(data));
    }

    public static void ClearIconPool() => Clear(iconPool);

    public static void ClearTxtPool() => Clear(txtPool);

    public static void ClearParticlePool() => Clear(particlePool);

    static void Start<T>(List<T> pool, int count, UIData data, Func<T> create) where T : EffectWindow
    {
        pool.RemoveAll(effect => effect.sceneObject == null);
        if (pool.Count > MaxPooled) Clear(pool);
        for (int i = 0; i < count; i++)
        {
            if (pool.Find(effect => !effect.Used) is { } idle)
                idle.ResetData(data);
            else
                pool.Add(create());
        }
    }

    static void Clear<T>(List<T> pool) where T : EffectWindow
    {
        foreach (var effect in pool) effect.Destroy(isHideAll: true);
        pool.Clear();
    }
}
