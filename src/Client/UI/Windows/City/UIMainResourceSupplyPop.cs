namespace UI;

public sealed class UIMainResourcePopData : PopupData
{
    /// <summary>The whole amounts that are needed, not what is missing of them.</summary>
    public List<CValTypId_isi> needList = [];

    /// <summary>Gold, food, wood or crystal, counted from 1.</summary>
    public int pageIndex;
}

/// <summary>Says how much gold, food, wood and crystal is missing, and leads to where it can be had.</summary>
[Popup("MainCity/1202UI_resource_supplement")]
public sealed class UIMainResourceSupplyPop : HistoricPopup
{
    /// <summary>In the order of the resource view's pages.</summary>
    static readonly List<int> rssIdList = [ConfigID.VM_Gold, ConfigID.VM_Corn, ConfigID.VM_Wood, ConfigID.VM_Crystal];

    [PopupField("Root/Slots")] SceneObject slots;
    [PopupField("Root/GoBtn")] SceneObject goButton;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    List<CValTypId_isi> Needs => (Data as UIMainResourcePopData)?.needList ?? [];

    /// <summary>What the player lacks of the four resources among these needs.</summary>
    public static IEnumerable<(int Id, long Missing)> Shortfalls(IEnumerable<CValTypId_isi> needs) => needs
        .Where(need => rssIdList.Contains(need.Id))
        .Select(need => (need.Id, Missing: need.Val - PlayerAssetsMgr.I.GetVMCount(need.Id)))
        .Where(need => need.Missing > 0);

    protected override void OnLoad() => goButton.OnClick(OnClickReceiveBtn);

    protected override void OnShown() => ShowShortfalls();

    /// <summary>Closes the window when nothing is missing any more.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssets()
    {
        if (Shortfalls(Needs).Any())
            ShowShortfalls();
        else
            Close();
    }

    void ShowShortfalls()
    {
        var lacking = Shortfalls(Needs).ToList();
        UIHelper.FillList(slots, lacking, (slot, need) =>
        {
            slot.Get<Image>("Icon").Picture = UIHelper.GetResourceIcon(rssIdList.IndexOf(need.Id) + 1);
            slot.Get<Text>("Num_di/num").Value = UIStringUtils.ExchangeValue(need.Missing);
        });
    }

    void OnClickReceiveBtn()
    {
        var request = new UIMainResourcePopData { pageIndex = 1, needList = Needs };
        PopupManager.I.ClearAllDialog();
        PopupManager.I.ShowPanel<UIMainResourceView>(request);
    }
}
