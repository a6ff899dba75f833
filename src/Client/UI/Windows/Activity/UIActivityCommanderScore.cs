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
        var configs = ((UIActivityCommanderScoreData)Data!).datas;
        loopListView.SetRows(configs.Count, (row, index) =>
        {
            row.FindBelow<Image>(inactive: true)!.Enabled = index % 2 == 1;
            row.Get<UIActivityCommanderScoreItem>().InitData(configs[index]);
        });
    }
}

/// <summary>One way to earn points.</summary>
public sealed class UIActivityCommanderScoreItem : Component
{
    public Text tittle, val;

    public void InitData(CommanderScoreCfg config)
    {
        tittle.Value = LocalizationMgr.Format(config.ActvCommanderScoreTips, config.Param1);
        val.Value = $"+{config.Param2}";
    }
}
