namespace UI;

/// <summary>The ranking of damage at a building with the player's own place below it. It is opened with the building.</summary>
[Popup("AllianceWar/UIAllianceWarRank")]
public sealed class UIAllianceWarRank : HistoricPopup
{
    const string List = "Root/BG/BG1/";

    [PopupText("Root/Title/TitleText", "Union_Building_Rank_Title")] Text title;
    [PopupText("Root/Title/Content", "Union_Building_Rank_Empty")] Text empty;
    [PopupField(List + "RankListScrollView")] SkelnLoopListView rows;
    [PopupField(List + "RankListButtom")] SceneObject own;

    public override bool PopBackEnabled => true;

    int Area => (Data as CentralCityInfo)?.cfgID ?? 0;

    protected override void OnLoad() => sceneObject.Child("Root/Title/CloseBtn").OnClick(Hide);

    protected override void OnShown()
    {
        LAllianceWar.I.RequestAllianceWarRankInfo(RankType.RankTypeUnionWarDamage, 0, Area);
        ShowRankInfo();
    }

    [PopupEvent(TEventType.AllianceWarDamageRankUpdate)]
    void ShowRankInfo()
    {
        var ranking = RankNewMgr.I.GetAllRankItems(RankType.RankTypeUnionWarDamage, Area);
        empty.SceneObject.Active = ranking.Count == 0;
        rows.SetRows(ranking.Count, (row, index) => DamageRow.Fill(row, ranking[index], ranking[index].place));

        var self = RankNewMgr.I.GetSelfRank(RankType.RankTypeUnionWarDamage);
        own.Active = self is { score: > 0 };
        if (own.Active) DamageRow.Fill(own.Child("Item"), self!, self!.place);
    }
}
