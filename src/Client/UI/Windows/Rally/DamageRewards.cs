namespace UI;

/// <summary>Rewards for damaging a guard: those for taking part, and those for the final ranking.</summary>
public abstract class DamageRewards : HistoricPopup
{
    const string Content = "Root/Animation/content/";

    [PopupField(Content + "list")] SkelnLoopListView list;
    [PopupField(Content + "AllianceReward_di/Content")] SceneObject commonRewards;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected void Show(int rewardForAll, IReadOnlyList<RankReward> places)
    {
        RallyRewards.ShowCells(commonRewards, rewardForAll);
        list.SetRows(places, (row, item) =>
        {
            var (place, medal, reward) = item;
            new RankSign(row.Child("Rankicon"), row.Get<Text>("RankText")).Show(medal, place);
            RallyRewards.ShowCells(row.Child("Content"), reward);
        });
    }

    /// <param name="Medal">Number of the medal; 0 for none.</param>
    protected readonly record struct RankReward(string Place, int Medal, int Reward);
}
