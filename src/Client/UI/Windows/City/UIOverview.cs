namespace UI;

/// <summary>
/// A side panel of the main screen that lists the queues and what they are doing. While folded, its tab has a red dot if a queue is idle.
/// On a wide enough screen, the panel stays open beside the road or the city until the player folds it.
/// </summary>
public sealed class UIOverview : UIBase
{
    /// <summary>Minimum window width, in UI units, at which the panel covers neither a stage nor a building.</summary>
    const float MinDockedWidth = 2560;

    const string Sheet = "Root/BG/";
    const string SectionsPath = Sheet + "cont1/sp_mask/Group/";

    [PopupField("Root")] Animation animation;
    [PopupField("Root/BGClose")] SceneObject beside;
    [PopupField(Sheet + "buttn_close/Image")] SceneObject redDot;
    [PopupField(Sheet + "cont1")] SceneObject listPage;
    [PopupField(Sheet + "cont1/sp_mask")] SceneObject list;
    [PopupField(Sheet + "cont1/des_text")] SceneObject emptyHint;
    [PopupField(Sheet + "cont2")] SceneObject settingPage;
    [PopupField(Sheet + "top/button_set")] SceneObject openSettingsButton;
    [PopupField(Sheet + "top/button_close")] SceneObject closeSettingsButton;

    OverviewSection[] sections = [];
    UIOverview_Setting setting = null!;

    Place place;

    enum Place
    {
        /// <summary>Folded, but opens automatically when there is room.</summary>
        Folded,

        /// <summary>Folded until the player opens it.</summary>
        FoldedByPlayer,

        /// <summary>Open without covering anything.</summary>
        Docked,

        Overlay,
    }

    bool IsOpen => place is Place.Docked or Place.Overlay;

    bool HasRoom => animation.SceneObject.RectTransform.Rect.Width >= MinDockedWidth;

    public static UIOverview? I => WndMgr.GetProxy<UIOverview>();

    public override string assetPath => "MainCity/1301UI_overview";

    public override ESortingOrder SortingOrder { get; set; } = ESortingOrder.HUDMain;

    public override int SortingLayer => CustomSortingLayer.MainUI;

    public override WindowTraits Traits => WindowTraits.MainScreen | WindowTraits.NeverTop | WindowTraits.Uncounted;

    /// <summary>Whether the panel is open and covers something else.</summary>
    public bool IsOverlay => place == Place.Overlay;

    /// <summary>Whether the panel should be available. It belongs to the stages and the city, and the player can switch it off.</summary>
    static bool ShouldBeVisible =>
        LSetting.I.GetSettingValue(LSetting.NotifiSettingType.Overview) == 0
        && (WndMgr.IsUIShow<UIGameChapter>() || MainTabs.Current == CITY)
        && UIMainPopup.I is { Showed: true }
        && MenuOepnUtils.CheckFuncOpenState("Unlock_Overview");

    /// <summary>Updates the panel's visibility immediately. Call this after restoring the main screen.</summary>
    public static void Restore() => I?.UpdateVisibility();

    public void SetVisible(bool visible)
    {
        if (!visible && IsOpen) FoldInstantly();
        animation.SceneObject.Active = visible;
    }

    /// <summary>Folds the panel if it covers something else.</summary>
    public void CloseWnd()
    {
        if (!IsOverlay) return;

        MoveTo(Place.Folded);
        Refresh();
    }

    /// <summary>Handles the back key: returns from the settings to the list, then folds the panel if it covers something.</summary>
    public static bool GoBack()
    {
        if (I is not { IsOpen: true } sheet) return false;
        if (sheet.ClickMarked<BackKey>()) return true;
        if (!sheet.IsOverlay) return false;

        sheet.CloseWnd();
        return true;
    }

    /// <summary>Returns from the settings to the list.</summary>
    public void OnBtnClickSettingClose()
    {
        ShowPage(isSetting: false);
        UpdateContList();
    }

    /// <summary>Shows the sections that the player has selected.</summary>
    public void UpdateContList()
    {
        bool[] chosen = UIOverview_Setting.Load();
        foreach (var (section, isShown) in sections.Zip(chosen)) section.SetActive(isShown);
        list.Active = chosen.Contains(true);
        emptyHint.Active = !list.Active;
    }

    protected override void OnLoad()
    {
        sections =
        [
            new UIOverview_BuildingTech(sceneObject.Child(SectionsPath + "title1"), this),
            new UIOverview_Recruit(sceneObject.Child(SectionsPath + "title2"), this),
            new UIOverview_March(sceneObject.Child(SectionsPath + "title3"), this),
        ];
        setting = new(settingPage, this);

        sceneObject.Child(Sheet + "buttn_close/icon").OnClick(ToggleFolded);
        beside.OnClick(CloseWnd);
        sceneObject.Child(Sheet + "top/button_tips").OnClick(ConfirmTurnOff);
        openSettingsButton.OnClick(() => ShowPage(isSetting: true));
        closeSettingsButton.OnClick(OnBtnClickSettingClose);
        OnBtnClickSettingClose();
    }

    protected override void OnShown()
    {
        Every(1, Refresh);
        Refresh();
    }

    [PopupEvent(TEventType.OnSwitchMainUI)]
    [PopupEvent(TEventType.OnAgainMainMenu)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    void UpdateVisibility()
    {
        if (IsLoaded && ShouldBeVisible != animation.SceneObject.Active) SetVisible(ShouldBeVisible);
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    public override void Refresh()
    {
        UpdateVisibility();
        if (!animation.SceneObject.Active) return;

        FitToScreen();
        if (IsOpen)
        {
            foreach (var section in sections) section.Update();
        }

        redDot.Active = !IsOpen && Array.Exists(sections, section => section.HasFreeQueue);
    }

    void FitToScreen()
    {
        bool hasScreenChanged = place == (HasRoom ? Place.Overlay : Place.Docked);
        if (hasScreenChanged) FoldInstantly();
        if (place == Place.Folded && HasRoom) MoveTo(Place.Docked);
    }

    void ToggleFolded()
    {
        if (IsOpen)
            MoveTo(Place.FoldedByPlayer);
        else
            MoveTo(HasRoom ? Place.Docked : Place.Overlay);
        Refresh();
    }

    void MoveTo(Place next)
    {
        place = next;
        beside.Active = IsOverlay;
        animation.Play(IsOpen ? "UI_overview_open" : "UI_overview_close");
    }

    void FoldInstantly()
    {
        MoveTo(Place.Folded);
        if (animation.Find("UI_overview_close") is not { } clip) return;

        clip.Time = clip.Length;
        animation.ApplyPose();
    }

    void ShowPage(bool isSetting)
    {
        setting.SetActive(isSetting);
        closeSettingsButton.Active = isSetting;
        openSettingsButton.Active = !isSetting;
        listPage.Active = !isSetting;
    }

    void ConfirmTurnOff() => UIMsgBox.Push(
        EMsgBoxType.two, "", LocalizationMgr.Get("Overview_Text_1"),
        new(LocalizationMgr.Get("MENU_confirm_cap"), TurnOff) { AcceptsEnter = true },
        new(LocalizationMgr.Get("MENU_cancel_cap")));

    void TurnOff()
    {
        LSetting.I.SetSetting(LSetting.NotifiSettingType.Overview, 1);
        LSetting.I.SaveNowSetting();
        UpdateVisibility();
    }
}
