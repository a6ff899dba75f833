namespace UI;

/// <summary>Total bonuses of all bonds. A wide bonds page shows them itself.</summary>
[Popup("Hero/UIDefendGateFettersAdd")]
public sealed class UIDefendGateFettersAdd : HistoricPopupLayer
{
    [PopupField("Root/Scroll")] SkelnLoopListView list;

    public override int PanelId { get; set; } = 67;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected override void OnShown() => Show(list);

    [PopupEvent(TEventType.OnUIRefreshDefendGateRedIcon)]
    void OnBondsChanged() => Show(list);

    /// <summary>Lists the bonuses of sealed bonds first, then what the others would add.</summary>
    public static void Show(SkelnLoopListView list)
    {
        List<Bonus> bonuses = [.. Sum(isActive: true), .. Sum(isActive: false)];
        list.SetRows(bonuses, Fill);
    }

    static IEnumerable<Bonus> Sum(bool isActive) => CH<CHerobondage>.RawList()
        .Where(bond => CityDefenseGameData.I.IsActive(bond) == isActive)
        .SelectMany(bond => new[] { bond.Buff1, bond.Buff2 })
        .Where(bonus => bonus.Count == 2)
        .GroupBy(bonus => bonus[0], bonus => bonus[1])
        .Select(same => new Bonus(same.Key, same.Sum(), isActive));

    static void Fill(SceneObject row, Bonus bonus)
    {
        var label = row.Get<Text>("Tx1");
        var value = row.Get<Text>("Tx2");
        label.Value = Research.PropertyName(bonus.Property);
        value.Value = Research.ShortValueText(bonus.Property, bonus.Value);
        label.Color = Theme.Color(bonus.IsActive ? "ink" : "rock");
        value.Color = Theme.Color(bonus.IsActive ? "good" : "rock");
    }

    sealed record Bonus(int Property, int Value, bool IsActive);
}
