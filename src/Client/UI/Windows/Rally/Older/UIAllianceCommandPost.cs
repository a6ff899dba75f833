namespace UI;

/// <summary>The alliance's rallies, with both sides of each.</summary>
public sealed class UIAllianceCommandPost : UIBase
{
    public sealed class MenuData : UIData
    {
        public LAllianceCommandPost.RallyType rallyType;
    }

    const string Main = "CentreOther/Animation/Main/";

    [PopupField("CentreOther/Animation/TitlPanel/Title")] Text titleText;
    [PopupField(Main + "ScrollRect")] SceneObject rallyContentRoot;
    [PopupField(Main + "NoRallyTips")] Text noRallyTips;
    [PopupField(Main + "ScrollRect/Container/ItemTemplate")] SceneObject rallyItemTemplate;

    UIRallyRows<UIRallyTroopItem> rows = null!;

    public override string assetPath => "Building/Ui3033AllianceRallyConvoyDetails";
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.MaskClick;

    LAllianceCommandPost.RallyType RallyType => (InitData as MenuData)?.rallyType ?? LAllianceCommandPost.RallyType.RallyTypeAll;

    protected override void OnLoad() => rows = new(rallyItemTemplate, root => new(root));

    protected override void OnShown()
    {
        bool isOfConvoys = RallyType == LAllianceCommandPost.RallyType.RallyTypeConvoy;
        titleText.Value = LocalizationMgr.Get(isOfConvoys ? "MAP_convoy_name" : "Building_post_name");
        noRallyTips.Value = LocalizationMgr.Get(isOfConvoys ? "UNION_no_convoy" : "Alliance_Auto_Rally_Guide");
        LAllianceCommandPost.RequestRallyList();
        Refresh();
        Every(1, () =>
        {
            foreach (var row in rows.All) row.RefreshProgress();
        });
    }

    [PopupEvent(TEventType.AllianceRallyInfoUpdate)]
    public override void Refresh()
    {
        var rallies = LAllianceCommandPost.I.GetRallyByType(RallyType);
        rallyContentRoot.Active = rallies.Count > 0;
        noRallyTips.SceneObject.Active = rallies.Count == 0;
        rows.Fill(rallies, (row, rally) =>
        {
            row.Refresh(rally);
            row.RefreshPlayerTroopList();
        });
    }

    protected override void OnDestroyed() => rows.Clear();
}
