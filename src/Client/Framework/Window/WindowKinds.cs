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

/// <summary>The order of an older window within its sorting layer. A higher one lies above a lower one.</summary>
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

/// <summary>The sorting layers on which windows stand.</summary>
public static class CustomSortingLayer
{
    public static readonly int LeftoverPopup = Layers.Sorting("LeftoverPopup");
    public static readonly int SceneEffect = Layers.Sorting("SceneEffect");
    public static readonly int SceneUI = Layers.Sorting("SceneUI");
    public static readonly int MainUI = Layers.Sorting("MainUI");
    public static readonly int Dialog = Layers.Sorting("PopupDialog");
}

/// <summary>Where an older window is passed over, since it only lies over the others or belongs to the main screen.</summary>
[Flags]
public enum WindowTraits
{
    None = 0,

    /// <summary>The window lies at the bottom of the stack: it is never the topmost, and doesn't swallow the back key.</summary>
    NeverTop = 1,

    /// <summary>The window isn't counted as an open one.</summary>
    Uncounted = 2,

    /// <summary>Hiding all windows leaves it alone.</summary>
    StaysUp = 4,

    /// <summary>Hiding all windows but the main screen leaves it alone.</summary>
    MainScreen = 8,

    /// <summary>The window points at something in another, which then mustn't move.</summary>
    Points = 16,
}
