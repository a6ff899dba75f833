namespace UI;

/// <summary>A ranked list for a chapter of the chronicle. The first three rows have medals.</summary>
public abstract class ChapterRanking<TRow> : HistoricPopup
{
    [PopupField("Root/Canvas/ScrollView")] ScrollViewPro list;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    protected abstract IReadOnlyList<TRow> Rows { get; }

    protected abstract void Fill(SceneObject item, TRow row);

    protected abstract string RankTextOf(TRow row);

    protected override void OnShown() => list.SetRows(Rows.Count, (node, index) => ShowRow(node, Rows[index], index + 1));

    /// <summary>Fills a row. Its medal depends on its position in the list.</summary>
    void ShowRow(SceneObject node, TRow row, int number)
    {
        var item = node.Child("Item");
        RankMedals.Show(item, number);
        var place = item.Get<Text>("NumText");
        place.Value = RankTextOf(row);
        place.SceneObject.Active = number > RankMedals.Count;
        if (number <= RankMedals.Count) item.Get<Text>($"Icon{number}/Place").Value = place.Value;
        Fill(item, row);
    }
}

public sealed class UIMainWorldSituationRankData : PopupData
{
    /// <summary>Label in front of each score.</summary>
    public string titleName = "";

    public IReadOnlyList<ServerHistoryRank> rankList = [];
}

/// <summary>Alliances, ranked by their contribution to a chapter.</summary>
[Popup("MainCity/UIMainWorldSituationRank")]
public sealed class UIMainWorldSituationRank : ChapterRanking<ServerHistoryRank>
{
    protected override IReadOnlyList<ServerHistoryRank> Rows => ((UIMainWorldSituationRankData)Data!).rankList;

    protected override string RankTextOf(ServerHistoryRank row) => $"{row.Rank}";

    protected override void Fill(SceneObject item, ServerHistoryRank row)
    {
        item.Get<Text>("name").Value = UIHelper.PlainName(row.nickName + row.name);
        item.Get<Text>("targetNumber").Value = ((UIMainWorldSituationRankData)Data!).titleName + UIStringUtils.ExchangeValue(row.Score);
        UIHelper.SetAllianceFlag(item.Child("IconAllianceSymbol_q5"), row.flag);
    }
}

public sealed class UIMainWorldSituationRewardRankData : PopupData
{
    public IReadOnlyList<CChronicleReward> rankList = [];
}

/// <summary>A chapter's rewards by the place of the player's alliance.</summary>
[Popup("MainCity/UIMainWorldSituationRewardRank")]
public sealed class UIMainWorldSituationRewardRank : ChapterRanking<CChronicleReward>
{
    protected override IReadOnlyList<CChronicleReward> Rows => ((UIMainWorldSituationRewardRankData)Data!).rankList;

    protected override string RankTextOf(CChronicleReward row)
    {
        if (row.RankOrder is [var best, var worst, ..] && best != worst) return $"{best}-{worst}";

        return row.RankOrder.FirstOrDefault() ?? "";
    }

    protected override void Fill(SceneObject item, CChronicleReward row)
    {
        var rewards = CH<CReward>.I(row.RewardId)?.Rewards() ?? [];
        UIHelper.FillList(item.Child("Reward"), rewards, (node, reward) => new BagItemNewWidget(node).SetData(reward));
    }
}
