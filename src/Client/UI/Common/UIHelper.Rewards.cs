namespace Public;

public static partial class UIHelper
{
    static readonly string[] rewardOrder =
        [AssetType.HeroReward, StatusType.Skin, AssetType.Vm, "vi", AssetType.Item, AssetType.Rss, ConfigID.soldierTyp];

    /// <summary>
    /// Returns new records, added up by type and id and sorted by type. Each copy of a hero has its own record. Types that aren't in
    /// <see cref="rewardOrder"/> are dropped.
    /// </summary>
    public static List<TypIDVal> FormtRewards(IEnumerable<TypIDVal> rewards)
    {
        var groups = rewards
            .Where(reward => rewardOrder.Contains(reward.typ))
            .GroupBy(reward => (reward.typ, reward.ID), reward => reward.val)
            .OrderBy(same => rewardOrder.IndexOf(same.Key.typ));

        List<TypIDVal> records = [];
        foreach (var same in groups)
        {
            var (type, id) = same.Key;
            long sum = same.Sum();
            var amounts = type == AssetType.HeroReward ? Enumerable.Repeat(1L, (int)sum) : [sum];
            records.AddRange(amounts.Select(amount => new TypIDVal { typ = type, ID = id, val = amount }));
        }

        return records;
    }

    /// <summary>Returns -1 for an unknown item, and 0 for anything that is neither an item nor a currency.</summary>
    public static int GetQualityByTypIdVal(TypIDVal typIDVal) => typIDVal.typ switch
    {
        AssetType.Item => CH<CItem>.I(typIDVal.ID)?.Quality ?? -1,
        AssetType.Vm => vmQuality,
        _ => 0,
    };

    /// <summary>Makes the rewards fly out of a chest one by one. If a chest is already open, it starts again with these rewards.</summary>
    /// <param name="typeIndex">The kind of chest.</param>
    /// <param name="needSort">Whether to sort the given list, with the best rewards first.</param>
    public static void ShowReward(
        List<TypIDVal>? rewards, int typeIndex = 0, Action? hideCallBack = null, DrawCardBtnData? againData = null,
        Action? openCallBack = null, bool needSort = true)
    {
        if (rewards is not { Count: > 0 }) return;

        if (needSort) rewards.Sort((a, b) => GetQualityByTypIdVal(b) - GetQualityByTypIdVal(a));
        var data = new UIDrawCardData
        {
            rewardData = rewards, boxType = typeIndex, hideCallBack = hideCallBack, openCallBack = openCallBack,
            drawCardBtnData = againData,
        };
        if (PopupManager.I.FindPopup<UIDrawCard>() is { } open)
            open.SetPanelData(data);
        else
            PopupManager.I.ShowPanel<UIDrawCard>(data);
    }
}
