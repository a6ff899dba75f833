using static UI.UnLockType;

namespace UI;

public sealed class UIUnlockPanelData : PopupData
{
    public UnLockType type;
}

/// <summary>
/// Announces what has just opened, and closes by itself. Then its picture flies to where that can be found, and the next news follows.
/// Where there is more to say, it does so, and leads there. It stays while the mouse rests on it.
/// </summary>
[Popup("UnlockPanel/SoldierUnlock")]
public sealed class UnLockPanel : HistoricPopup
{
    const string City = "MenuRoot/Menu/Skill";
    const string Heroes = "MenuRoot/Menu/Hero";
    const string World = "MenuRoot/Menu/World";

    [PopupField("UnlockPanel/Canvas")] SceneObject sheet;
    [PopupField("UnlockPanel/Canvas/titleText")] Text titleText;
    [PopupField("UnlockPanel/Canvas/PlaceImg")] Image place;
    [PopupField("UnlockPanel/Canvas/Words")] SceneObject words;
    [PopupField("UnlockPanel/Canvas/Words/Text")] Text wordsText;
    [PopupField("UnlockPanel/Canvas/GoButton")] SceneObject goButton;
    [PopupField("UnlockPanel/Canvas/CloseButton")] SceneObject closeBtn1;
    [PopupField("UnlockPanel/Canvas/CloseButton/Text")] Text closeText;

    static readonly Dictionary<UnLockType, News> looks = new()
    {
        [Tower] = new("TowerImg", "DIZI_22"),
        [Compose] = new("WoodImg", "DIZI_24"),
        [Fire] = new("SoldierImg3", "Skill_title_3"),
        [Ice] = new("SoldierImg1", "Skill_title_2"),
        [poison] = new("SoldierImg2", "Skill_title_4"),
        [city] = new("skillimage", "Function_3", City, () => MainTabs.GoTo(CITY)),
        [hero] = new("heroimage", "Function_4", Heroes, () => MainTabs.GoTo(HERO)),
        [alliance] = new("allianceimage", "Function_5", "MenuRoot/Menu/Alliance", TaskUtils.JumpToAlliance),
        [world] = new("worldimage", "Function_6", World, () => MainTabs.GoTo(WORLD, HudGuides.PointAtSearch)),
        [commpose] = new("composeimage", "Function_1", "composeButtonFly/point"),
        [chat] = new("chatimage", "Function_2", "ChatButtonFly/point", () => MainTabs.ShowChat(ChatTabs.World)),
        [chapterQuest] = new("TaskBtn", "ChapterFuncName", "taskflypoint"),
        [skinLevel] = new("skinBtn", "Function_adventure", "MainBtns/btns/BG/SkinObjs"),
        [Trials] = new("scene/tent_foe", "Special_trials_title", null, OpenTrials),
        [Tavern] = new("building/tavern_2", "City_name_tavern", City, () => MainTabs.GoTo(CITY, UIMainCity.OpenTavern)),
        [Arena] = new("building/arena_2", "City_name_arena", City, Opens<UIArenaMain>(CITY)),
        [Rallies] = new("icon/horn", "Rally_Function_Entrance", World, () => TaskUtils.GoTo((int)Deed.Rallies)),
        [Altar] = new("icon/crown", "Hero_altar", Heroes, Opens<UIHeroMainPop>(HERO, new UIHeroMainData { tabIndex = ShowTabIndex.TAB_1 })),
        [Dragon] = new("building/lair_2", "City_name_lair", City, () => MainTabs.GoTo(CITY, UIMainCity.OpenDragonHole)),
        [Guards] = new(
            "building/gate_2", "City_Wall_Appoint_Tittle", City, Opens<UIDefendGate>(CITY, new UIDefendGateData { showsGuards = true })),
        [Chronicle] = new("building/observatory_2", "City_name_observatory", City, Opens<UIMainWorldSituationPopup>(CITY)),
        [Evolution] = new(
            "building/barracks_2", "Barracks_evolution", City, Opens<UIEvo>(CITY, new EvoOpenData { OpenTab = UIEvo.eEvoType.Evo })),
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
        UIMainPopup.I?.News.Send(displayType, picture, looks.GetValueOrDefault(displayType)?.Place);
    }

    /// <summary>Enter leads to what is new, where there is a way.</summary>
    protected internal override void OnEnter()
    {
        if (goButton.Active)
            Go();
        else
            Hide();
    }

    void WaitToClose() => NTimer.CountDownNoPool(ref timer, MetaConfig.DelayTime, () =>
    {
        if (words.Active && UIHelper.IsUnderPointer(sheet.RectTransform))
            WaitToClose();
        else
            Hide();
    });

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
        if (!looks.TryGetValue(type, out var news)) return;

        ShowPicture(news);
        titleText.Value = LocalizationMgr.Get(news.Title);

        bool hasMoreToSay = news.Way != null;
        words.Active = hasMoreToSay;
        goButton.Active = hasMoreToSay;
        if (hasMoreToSay) wordsText.Value = LocalizationMgr.Get($"Opened_{type}");
    }

    void HidePictures()
    {
        picture.Alive?.Active = false;
        foreach (var look in looks.Values.Where(look => !look.IsPlace))
            sheet.Child(look.Picture).Active = false;
    }

    void ShowPicture(News news)
    {
        picture = news.IsPlace ? place.SceneObject : sheet.Child(news.Picture);
        picture.Active = true;
        if (news.IsPlace) UIHelper.SetImage(place, news.Picture, asyncMode: false);
    }

    void Go()
    {
        Hide();
        looks[displayType].Way!();
    }

    /// <param name="Picture">A node of the template, or the picture of a place.</param>
    /// <param name="Place">Where on the main screen it can be found from now on, below "content".</param>
    /// <param name="Way">Leads there. Such news has a text of its own, too: "Opened_" and its name.</param>
    sealed record News(string Picture, string Title, string? Place = null, Action? Way = null)
    {
        public bool IsPlace => Picture.Contains('/');
    }
}
