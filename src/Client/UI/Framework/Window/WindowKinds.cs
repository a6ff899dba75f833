namespace UI;

/// <summary>Decides the mask behind a window: what it blocks, and which touches on it hide the window.</summary>
public enum EPopPanelType
{
    Other,
    FullScreen,
    PopUp,
    Bubble,
    Mask,
    Exclusive,
    ALLMask,

    /// <summary>No mask, but hidden as soon as a new window is made above it.</summary>
    PopUpExclusive,
    PopupNoMask,
    CanDragBlockClick,
    MaskClick,
}

public enum EUIResCacheTypeEnum
{
    /// <summary>A hidden window is kept.</summary>
    CACHE,

    /// <summary>Hiding destroys it.</summary>
    IMMEDIATELY,
}

public enum ESortingOrder
{
    FlyRes = -2,
    Map = -1,

    /// <summary>Above all windows shown so far.</summary>
    Auto = 0,
    AllianceWarArea = 1,
    HUDMain = 2,
    MainCity = 3,
    SceneUi = 10,
    LockPanel = 30,
    BlurdBackground = 40,
    UIUnionInviteTips = 300,
    MainMenuPanel = 500,
    CommonTopUi = 10010,
    FightPuase = 11010,
    SceneLoading = 20010,
    HUDMainMenu = 30000,
    FloatTips = 30040,
    MaxOrder = 32767,
}

public static class CustomSortingLayer
{
    public static readonly int LeftoverPopup = Layers.Sorting("LeftoverPopup");
    public static readonly int SceneEffect = Layers.Sorting("SceneEffect");
    public static readonly int SceneUI = Layers.Sorting("SceneUI");
    public static readonly int MainUI = Layers.Sorting("MainUI");
    public static readonly int Dialog = Layers.Sorting("PopupDialog");
}

/// <summary>Overlays that the window manager passes over, by class name.</summary>
public static class PanelFilterConfig
{
    /// <summary>Never hidden with all others.</summary>
    public static readonly string[] FilterResumeHideUI = ["UIFloatingDamages", "UnLockTipsPanel", "UIGuid", "UnLockPanel", "UIObjectFly"];

    /// <summary>Never the topmost shown window.</summary>
    public static readonly string[] FilterIgnoreTopUI =
        ["GetResources", "UIFloatTips", "UIPopTips", "HurtFlyText", "UIMarquee", "UIOverview", "UIObjectFly"];
}
