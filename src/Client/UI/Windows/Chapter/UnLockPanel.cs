namespace UI;

public sealed class UIUnlockPanelData : PopupData
{
    public UnLockType type;
}

/// <summary>
/// Announces what has just opened, and closes by itself. Then its picture flies to where that can be found, and the next news follows.
/// </summary>
[Popup("UnlockPanel/SoldierUnlock")]
public sealed class UnLockPanel : HistoricPopup
{
    [PopupField("UnlockPanel/Canvas")] SceneObject sheet;
    [PopupField("UnlockPanel/Canvas/titleText")] Text titleText;
    [PopupField("UnlockPanel/Canvas/CloseButton")] SceneObject closeBtn1;
    [PopupField("UnlockPanel/Canvas/CloseButton/Text")] Text closeText;

    static readonly Dictionary<UnLockType, (string Picture, string Title)> looks = new()
    {
        [UnLockType.Tower] = ("TowerImg", "DIZI_22"),
        [UnLockType.Compose] = ("WoodImg", "DIZI_24"),
        [UnLockType.Fire] = ("SoldierImg3", "Skill_title_3"),
        [UnLockType.Ice] = ("SoldierImg1", "Skill_title_2"),
        [UnLockType.poison] = ("SoldierImg2", "Skill_title_4"),
        [UnLockType.city] = ("skillimage", "Function_3"),
        [UnLockType.hero] = ("heroimage", "Function_4"),
        [UnLockType.alliance] = ("allianceimage", "Function_5"),
        [UnLockType.world] = ("worldimage", "Function_6"),
        [UnLockType.commpose] = ("composeimage", "Function_1"),
        [UnLockType.chat] = ("chatimage", "Function_2"),
        [UnLockType.chapterQuest] = ("TaskBtn", "ChapterFuncName"),
        [UnLockType.skinLevel] = ("skinBtn", "Function_adventure"),
    };

    NTimer.Timer? timer;
    UnLockType displayType;
    SceneObject? picture;

    public override int PanelId { get; set; } = 14;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    protected override void OnLoad()
    {
        closeText.Value = LocalizationMgr.Get("MENU_ok_cap");
        closeBtn1.OnClick(Hide);
    }

    protected override void OnShown()
    {
        if (Data is UIUnlockPanelData news) ShowUnlockPanel(news.type);
        NTimer.CountDownNoPool(ref timer, MetaConfig.DelayTime, Hide);
    }

    protected override void OnHidden()
    {
        NTimer.SafeDestroy(ref timer);
        UIMainPopup.I?.News.Send(displayType, picture);
    }

    void ShowUnlockPanel(UnLockType type)
    {
        displayType = type;
        picture = null;
        foreach (var (kind, look) in looks)
        {
            var shown = sheet.Child(look.Picture);
            shown.Active = kind == type;
            if (kind == type) picture = shown;
        }

        if (looks.TryGetValue(type, out var news)) titleText.Value = LocalizationMgr.Get(news.Title);
        if (type == UnLockType.chapterQuest) ChapterTaskGameData.I.UnLockChapterQuest();
    }
}
