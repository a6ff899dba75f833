namespace UI;

/// <summary>The rights of each rank in an alliance.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAlliancePermission")]
public sealed class UIAlliancePermission : BasePopup
{
    [PopupField("Root/TitleItem/grid")] UIGrid titleGrid;
    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;

    public override bool PopBackEnabled => true;

    protected override void OnOpenStart()
    {
        var ranks = CH<CUnionClass>.RawList();
        titleGrid.Clear();
        foreach (var rank in ranks)
            titleGrid.AddItem<Text>().Value = LocalizationMgr.Format("Skill_Info_Level", rank.Class);

        var rights = CH<CUnionClassDetail>.RawList();
        loopListView.SetRows(rights.Count, (row, index) =>
        {
            row.Get<Image>().Enabled = index % 2 == 1;
            row.Get<UIAlliancePermissionItem>().InitData(rights[index], ranks);
        });
    }
}

/// <summary>A right, with a tick for each rank that has it.</summary>
public sealed class UIAlliancePermissionItem : Component
{
    public Text tittle;

    /// <summary>The ticks, one per rank.</summary>
    public SceneObject[] rGas = [];

    public void InitData(CUnionClassDetail detail, IReadOnlyList<CUnionClass> ranks)
    {
        tittle.Value = LocalizationMgr.Get(detail.Desc);
        foreach (var (mark, rank) in rGas.Zip(ranks))
            mark.Active = rank.Permission.Contains(detail.Permission);
    }
}
