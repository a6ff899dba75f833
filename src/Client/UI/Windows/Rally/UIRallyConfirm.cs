namespace UI;

public sealed class UIRallyConfirmArgs : UIPopMovingBaseData
{
    public MarchAct MarchAct;
}

/// <summary>Lets the player select a rally's waiting time. After that, they choose a line-up.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIRallyConfirm : UIPopMovingBase
{
    const int TIME_OPTION_COUNT = 4;
    const string Content = "centre_other/animation/ContentDetail/";

    int selectedIndex;

    public override string assetPath => "Map/ui4114RallyConfirm";

    /// <summary>Possible waiting times in milliseconds.</summary>
    static IReadOnlyList<int> Waits => CH<CConstConfig>.I(ConfigID.CONST_RALLY_TIME)!.Array;

    protected override void OnLoad()
    {
        sceneObject.Child(Content + "BtnGreenM1").OnClick(Start);
        foreach (int place in Enumerable.Range(0, TIME_OPTION_COUNT))
        {
            sceneObject.Get<Toggle>($"{Content}Grid/Toggle{place + 1}").Changed += isOn =>
            {
                if (isOn) selectedIndex = place;
            };
        }
    }

    protected override void OnShown()
    {
        for (int place = 0; place < TIME_OPTION_COUNT; place++)
        {
            sceneObject.Get<Text>($"{Content}Grid/Toggle{place + 1}/Txt").Value =
                $"{Waits[place] / 60000} {LocalizationMgr.Get("LC_MENU_mins")}";
        }

        sceneObject.Get<Toggle>(Content + "Grid/Toggle1").On = true;
        selectedIndex = 0;
    }

    void Start()
    {
        long target = EntityId;
        int wait = Waits[selectedIndex];
        CloseSelf();
        if (LMapEntityManager.I.GetEntityInfo(target) == null) return;

        if (LPlayer.I.IsPlayerInUnion())
            MarchOrders.Give(new MarchArgs { targetId = target, act = MarchActRally, rallyTime = wait });
        else
            PopupManager.I.ShowPanel<UIAllianceWel_q5>();
    }
}
