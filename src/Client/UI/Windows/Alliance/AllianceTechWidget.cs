namespace UI;

/// <summary>Page with the alliance's technology tree.</summary>
public sealed class AllianceTechWidget(SceneObject root) : UIWidgetBase(root)
{
    const string Banner = "Root/TopMask/Time/BannerAllianceSkill";
    const string Texts = Banner + "/BannerSkill/";

    [PopupField("Root/SkillScrollView")] SkelnLoopListView down;
    [PopupField("Root/SkillTrack")] SceneObject broadPage;
    [PopupField("Root/SkillTrack/ScrollView")] SkelnLoopListView across;
    [PopupField(Banner)] SceneObject techBanner;
    [PopupField(Texts + "Title")] Text topTitle;
    [PopupField(Texts + "Desc")] Text topDesc;

    public bool IsShown => techBanner.Active;

    public override void OnShow()
    {
        techBanner.Active = true;
        topTitle.Value = LocalizationMgr.Get("Alliance_Function_Btn_Tech");
        topDesc.Value = $"<color=#214F82>{LocalizationMgr.Get("Alliance_Tech_Banner_Desc")}</color>";
        Show(fromStart: true);
    }

    public void Hide()
    {
        techBanner.Active = false;
        down.SceneObject.Active = false;
        broadPage.Active = false;
    }

    public void OnRefreshTech()
    {
        if (techBanner.Active) Show(fromStart: false);
    }

    protected override void OnInit() => rootObj.Child(Texts + "Rank").OnClick(
        AllianceNavigation.OpenWarRanking, unless: () => MenuOepnUtils.GetLockReason("RankUnlockLevel"));

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnArranged()
    {
        if (techBanner.Active) Show(fromStart: true);
    }

    void Show(bool fromStart)
    {
        var tree = down.PickByWidth(across);
        broadPage.Active = tree == across;
        ShowTree(tree, fromStart);
    }

    internal static void ShowTree(SkelnLoopListView list, bool fromStart)
    {
        var lines = AllianceTechGameData.I.techLineData;
        list.SetRows(lines.Count, row => new UIAllianceTechLineItem(row), (row, index) => row.SetData(lines[index], index), fromStart);
    }
}
