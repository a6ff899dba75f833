namespace UI;

/// <summary>Damage ranking for a building, with the player's own place at the bottom.</summary>
[Popup("AllianceWar/UIAllianceWarRank")]
public sealed class UIAllianceWarRank() : ListPopup<RankItem>("Root/BG/BG1/RankListScrollView", "Root/Title/Content")
{
    [PopupText("Root/Title/TitleText", "Union_Building_Rank_Title")] Text title;
    [PopupText("Root/Title/Content", "Union_Building_Rank_Empty")] Text empty;
    [PopupField("Root/BG/BG1/RankListButtom")] SceneObject own;

    public override bool PopBackEnabled => true;

    int Area => (Data as CentralCityInfo)?.cfgID ?? 0;

    protected override IReadOnlyList<RankItem> Entries => RankNewMgr.I.GetAllRankItems(RankTypeUnionWarDamage, Area);

    protected override void Ask() => LAllianceWar.I.RequestAllianceWarRankInfo(RankTypeUnionWarDamage, 0, Area);

    protected override void Fill(SceneObject row, RankItem entry, int place) => DamageRow.Fill(row, entry, entry.place);

    protected override void OnShown() => ShowOwn();

    [PopupEvent(TEventType.AllianceWarDamageRankUpdate)]
    void OnRankingReceived()
    {
        ShowEntries();
        ShowOwn();
    }

    void ShowOwn()
    {
        var self = RankNewMgr.I.GetSelfRank(RankTypeUnionWarDamage);
        own.Active = self is { score: > 0 };
        if (own.Active) DamageRow.Fill(own.Child("Item"), self!, self!.place);
    }
}
