namespace UI;

public sealed class UIActivityCommanderScoreData
{
    public List<CommanderScoreCfg> datas = [];
}

/// <summary>The ways to earn points in today's race.</summary>
[Popup("Activity/UIActivityCommanderScore")]
public sealed class UIActivityCommanderScore : BasePopup
{
    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;

    public override bool PopBackEnabled => true;

    protected override void OnOpenStart()
    {
        var ways = ((UIActivityCommanderScoreData)Data!).datas;
        loopListView.SetRows(ways.Count, (row, index) =>
        {
            row.FindBelow<Image>(inactive: true)!.Enabled = index % 2 == 1;
            row.Get<UIActivityCommanderScoreItem>().InitData(ways[index]);
        });
    }
}

/// <summary>One way to earn points.</summary>
public sealed class UIActivityCommanderScoreItem : Component
{
    public Text tittle, val;

    public void InitData(CommanderScoreCfg way)
    {
        tittle.Value = LocalizationMgr.Format(way.ActvCommanderScoreTips, way.Param1);
        val.Value = $"+{way.Param2}";
    }
}
