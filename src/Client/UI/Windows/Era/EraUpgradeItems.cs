namespace UI;

/// <summary>One of the effects of completing an era.</summary>
public sealed class EraUpgradeEffectItem : UIGridItem
{
    public Image Icon;
    public Text Name, Effect;
    public SceneObject? LockRoot;

    /// <summary>The frames of the icon, by <see cref="UpgradeEffectInitData.Edge"/>.</summary>
    public List<SceneObject> Tabs = [];

    public static List<UpgradeEffectInitData> Of(CChapterReward row, bool isLocked) =>
        [.. row.EffectDesc.Select((text, i) =>
            new UpgradeEffectInitData(row.EffectIcon[i], row.EffectTitle[i], text, row.EffectIconEdge[i], isLocked))];

    public override void InitData(object? data)
    {
        if (data is not UpgradeEffectInitData effect) return;

        Name.Value = LocalizationMgr.Get(effect.Title);
        Effect.Value = LocalizationMgr.Get(effect.Desc);
        UIHelper.SetImage(Icon, effect.Icon, UIEra.FOLDER_UPGRADEICON, asyncMode: false);
        LockRoot.Alive?.Active = effect.Lock;
        if (Tabs.ElementAtOrDefault(effect.Edge - 1).Alive is { } chosen)
            Tabs.ForEach(frame => frame.Active = frame == chosen);
    }

    /// <param name="Edge">Number of the frame, from 1.</param>
    public sealed record UpgradeEffectInitData(string Icon, string Title, string Desc, int Edge, bool Lock);
}

/// <summary>An era's bonus as a sentence. The game doesn't use the other form, a name and a value with its increase.</summary>
public sealed class EraUpgradeAttrItem : UIGridItem
{
    public Text? Name, NameEraUp, ValueEraUp;

    public override void InitData(object? data)
    {
        if (data is not UpgradeAttrInitData bonus) return;

        if (!bonus.IsUpgrade)
            Name.Alive?.Value = PlayerBuffHelper.GetPropDes(bonus.Key, bonus.Value);
        else if (CH<CBuffProperty>.I(bonus.Key) is { } property)
            ShowIncrease(property, bonus);
    }

    void ShowIncrease(CBuffProperty property, UpgradeAttrInitData bonus)
    {
        string name = LocalizationMgr.Get(property.Name);
        string rise = bonus.Value > bonus.ValueOld
            ? UIHelper.Colored($"<size=30>(+{Amount(bonus.Value - bonus.ValueOld)})</size>", "good")
            : "";

        // The name ends with "+" and the value, which has its own label here.
        int plus = name.IndexOf('+');
        NameEraUp.Alive?.Value = plus > 0 ? name[..plus] : name;
        ValueEraUp.Alive?.Value = $"<size=50>+{Amount(bonus.Value)}</size>{rise}";

        string Amount(float value) => PlayerBuffHelper.Written(value, property.ValueType);
    }

    /// <param name="Key">Id of a buff property.</param>
    public sealed record UpgradeAttrInitData(int Key, float Value, bool IsUpgrade = false, float ValueOld = 0);
}
