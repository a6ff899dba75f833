using Logic;

namespace UI;

/// <summary>The alliance's rallies of one kind, each with both its sides.</summary>
public sealed class UIAllianceCommandPost : UIBase
{
    public sealed class MenuData : UIData
    {
        public LAllianceCommandPost.RallyType rallyType;
    }

    const string Main = "CentreOther/Animation/Main/";

    readonly List<UIRallyTroopItem> m_RallyViewList = [];

    [PopupField("CentreOther/Animation/TitlPanel/Title")] Text m_TitleText;
    [PopupField(Main + "ScrollRect")] SceneObject m_RallyContentRoot;
    [PopupField(Main + "NoRallyTips")] Text m_NoRallyTips;
    [PopupField(Main + "ScrollRect/Container/ItemTemplate")] SceneObject m_RallyItemTemplate;

    public override string assetPath => "Building/Ui3033AllianceRallyConvoyDetails";
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.MaskClick;

    LAllianceCommandPost.RallyType RallyType => (InitData as MenuData)?.rallyType ?? LAllianceCommandPost.RallyType.RallyTypeAll;

    protected override void OnLoad()
    {
        m_RallyItemTemplate.Active = false;
        sceneObject.Child("CentreOther/Animation/TitlPanel/BtnClose").OnClick(CloseSelf);
    }

    protected override void OnShown()
    {
        bool isOfConvoys = RallyType == LAllianceCommandPost.RallyType.RallyTypeConvoy;
        m_TitleText.Value = LocalizationMgr.Get(isOfConvoys ? "MAP_convoy_name" : "UNION_main_union_war");
        m_NoRallyTips.Value = LocalizationMgr.Get(isOfConvoys ? "UNION_no_convoy" : "Alliance_Auto_Rally_Guide");
        LAllianceCommandPost.RequestRallyList();
        Refresh();
        Every(1, () => m_RallyViewList.ForEach(row => row.RefreshProgress()));
    }

    [PopupEvent(TEventType.AllianceRallyInfoUpdate)]
    public override void Refresh()
    {
        var rallies = LAllianceCommandPost.I.GetRallyByType(RallyType);
        m_RallyContentRoot.Active = rallies.Count > 0;
        m_NoRallyTips.SceneObject.Active = rallies.Count == 0;
        UIRallyRows.Fit(m_RallyViewList, rallies.Count, m_RallyItemTemplate, root => new UIRallyTroopItem(root));
        foreach (var (row, rally) in m_RallyViewList.Zip(rallies))
        {
            row.Refresh(rally);
            row.RefreshPlayerTroopList();
        }
    }

    protected override void OnDestroyed() => UIRallyRows.Fit(m_RallyViewList, 0, m_RallyItemTemplate, root => new UIRallyTroopItem(root));
}

static class UIRallyRows
{
    /// <summary>Makes as many rows as are needed out of a template, and destroys those at the end that aren't.</summary>
    public static void Fit<TRow>(List<TRow> rows, int count, SceneObject template, Func<SceneObject, TRow> create) where TRow : UIWidgetBase
    {
        while (rows.Count > count)
        {
            var last = rows[^1].rootObj;
            rows[^1].Destroy();
            last.Alive?.Destroy();
            rows.RemoveAt(rows.Count - 1);
        }

        while (rows.Count < count)
        {
            var copy = UIHelper.Clone(template);
            copy.Name = $"{template.Name}-{rows.Count}";
            copy.Active = true;
            rows.Add(create(copy));
        }
    }
}
