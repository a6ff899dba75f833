using static UI.UnLockType;

namespace UI;

public sealed class UIUnlockPanelData : PopupData
{
    public UnLockType type;
}

/// <summary>
/// Announces a new feature and closes automatically. Its picture then flies to the feature's place on the screen, if there is one. Some
/// features also have a description and a button that opens them. Only these announcements stay open while the mouse is over them.
/// </summary>
[Popup("UnlockPanel/SoldierUnlock")]
public sealed class UnLockPanel : HistoricPopup
{
    const string City = "MenuRoot/Menu/Skill";
    const string Heroes = "MenuRoot/Menu/Hero";
    const string World = "MenuRoot/Menu/World";

    [PopupField("UnlockPanel/Canvas")] SceneObject sheet;
    [PopupField("UnlockPanel/Canvas/titleText")] Text titleText;
    [PopupField("UnlockPanel/Canvas/PlaceImg")] Image image;
    [PopupField("UnlockPanel/Canvas/Words")] SceneObject words;
    [PopupField("UnlockPanel/Canvas/Words/Text")] Text wordsText;
    [PopupField("UnlockPanel/Canvas/GoButton")] SceneObject goButton;
    [PopupField("UnlockPanel/Canvas/CloseButton")] SceneObject closeBtn1;
    [PopupField("UnlockPanel/Canvas/CloseButton/Text")] Text closeText;

    static readonly Dictionary<UnLockType, Look> looks = new()
    {
        [Tower] = new("DIZI_22") { Node = "TowerImg" },
        [Compose] = new("DIZI_24") { Node = "WoodImg" },
        [Fire] = new("Skill_title_3") { Node = "SoldierImg3" },
        [Ice] = new("Skill_title_2") { Node = "SoldierImg1" },
        [poison] = new("Skill_title_4") { Node = "SoldierImg2" },
        [city] = new("Function_3", City, () => MainTabs.GoTo(CITY)) { Node = "skillimage" },
        [hero] = new("Function_4", Heroes, () => MainTabs.GoTo(HERO)) { Node = "heroimage" },
        [alliance] = new("Function_5", "MenuRoot/Menu/Alliance", TaskUtils.JumpToAlliance) { Node = "allianceimage" },
        [world] = new("Function_6", World, () => MainTabs.GoTo(WORLD, HudGuides.PointAtSearch)) { Node = "worldimage" },
        [commpose] = new("Function_1", "composeButtonFly/point") { Node = "composeimage" },
        [chat] = new("Function_2", "ChatButtonFly/point", () => MainTabs.ShowChat(ChatTabs.World)) { Node = "chatimage" },
        [chapterQuest] = new("ChapterFuncName", "taskflypoint") { Node = "TaskBtn" },
        [skinLevel] = new("Function_adventure", "MainBtns/btns/BG/SkinObjs") { Node = "skinBtn" },
        [Trials] = new("Special_trials_title", null, OpenTrials) { Picture = "scene/tent_foe" },
        [Tavern] = new("City_name_tavern", City, () => MainTabs.GoTo(CITY, UIMainCity.OpenTavern)) { Picture = "building/tavern_2" },
        [Arena] = new("City_name_arena", City, Opens<UIArenaMain>(CITY)) { Picture = "building/arena_2" },
        [Rallies] = new("Rally_Function_Entrance", World, () => TaskUtils.GoTo((int)Deed.Rallies)) { Picture = "icon/horn" },
        [Altar] = new("Hero_altar", Heroes, Opens<UIHeroMainPop>(HERO, new UIHeroMainData { tabIndex = ShowTabIndex.TAB_1 }))
        {
            Picture = "icon/crown",
        },
        [Dragon] = new("City_name_lair", City, () => MainTabs.GoTo(CITY, UIMainCity.OpenDragonHole)) { Picture = "building/lair_2" },
        [Guards] = new("City_Wall_Appoint_Tittle", City, Opens<UIDefendGate>(CITY, new UIDefendGateData { showsGuards = true }))
        {
            Picture = "building/gate_2",
        },
        [Chronicle] = new("City_name_observatory", City, Opens<UIMainWorldSituationPopup>(CITY)) { Picture = "building/observatory_2" },
        [Evolution] = new("Barracks_evolution", City, Opens<UIEvo>(CITY, new EvoOpenData { OpenTab = UIEvo.eEvoType.Evo }))
        {
            Picture = "building/barracks_2",
        },
    };

    NTimer.Timer? timer;
    UnLockType displayType;

    /// <summary>The node with the picture.</summary>
    SceneObject? shown;

    public override int PanelId { get; set; } = 14;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    protected override void OnLoad()
    {
        closeText.Value = LocalizationMgr.Get("MENU_ok_cap");
        closeBtn1.OnClick(Hide);
        goButton.OnClick(Go);
    }

    protected override void OnShown()
    {
        if (Data is UIUnlockPanelData news) ShowUnlockPanel(news.type);
        WaitToClose();
    }

    protected override void OnHidden()
    {
        NTimer.SafeDestroy(ref timer);
        UIMainPopup.I?.News.Send(displayType, shown, looks.GetValueOrDefault(displayType)?.Spot);
    }

    /// <summary>Enter opens the new feature if there is a button for it.</summary>
    protected internal override void OnEnter()
    {
        if (goButton.Active)
            Go();
        else
            Hide();
    }

    void WaitToClose()
    {
        NTimer.SafeDestroy(ref timer);
        NTimer.CountDownNoPool(ref timer, MetaConfig.DelayTime, () =>
        {
            if (words.Active && (IsMouseOver(sheet) || IsMouseOver(words.Parent!)))
                WaitToClose();
            else
                Hide();
        });
    }

    /// <summary>
    /// The description and buttons extend below the sheet, so their parent has to be checked, too. Touch input never hovers.
    /// </summary>
    static bool IsMouseOver(SceneObject part) => !Input.IsFinger && UIHelper.IsUnderPointer(part.RectTransform);

    static Action Opens<T>(string tab, object? data = null) where T : BasePopup =>
        () => MainTabs.GoTo(tab, () => PopupManager.I.ShowLayer<T>(data));

    static void OpenTrials()
    {
        TaskUtils.ShowChapter();
        WndMgr.Show<Dizi.UI.UISpecialLevelChapter>();
    }

    void ShowUnlockPanel(UnLockType type)
    {
        displayType = type;
        HidePictures();
        if (!looks.TryGetValue(type, out var look)) return;

        ShowPicture(look);
        titleText.Value = LocalizationMgr.Get(look.Title);

        bool hasMoreToSay = look.Way != null;
        words.Active = hasMoreToSay;
        goButton.Active = hasMoreToSay;
        if (hasMoreToSay) wordsText.Value = LocalizationMgr.Get($"Opened_{type}");
    }

    void HidePictures()
    {
        shown.Alive?.Active = false;
        foreach (string node in looks.Values.Select(look => look.Node).OfType<string>())
            sheet.Child(node).Active = false;
    }

    void ShowPicture(Look look)
    {
        shown = look.Node != null ? sheet.Child(look.Node) : image.SceneObject;
        shown.Active = true;
        if (look.Picture != null) UIHelper.SetImage(image, look.Picture, asyncMode: false);
    }

    void Go()
    {
        Hide();
        looks[displayType].Way!();
    }

    /// <summary>Content of an announcement: its own node in the template, or a picture for the shared node.</summary>
    /// <param name="Spot">Path of the feature's place on the main screen, below "content"; null if there is none.</param>
    /// <param name="Way">Opens the feature. If set, there is also a description with the key "Opened_" and the feature's name.</param>
    sealed record Look(string Title, string? Spot = null, Action? Way = null)
    {
        public string? Node { get; init; }
        public string? Picture { get; init; }
    }
}
