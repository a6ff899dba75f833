namespace UI;

/// <summary>
/// Decides the mask behind a window: what it blocks, and which touches on it hide the window. The whole table is <c>UIBase.Rules</c>.
/// </summary>
public enum EPopPanelType
{
    /// <summary>No mask.</summary>
    Other,

    /// <summary>Blocks clicks and drags, behind a window that fills the screen.</summary>
    FullScreen,

    /// <summary>Blocks clicks and drags, and both hide the window.</summary>
    PopUp,

    /// <summary>Blocks nothing, but a click hides the window.</summary>
    Bubble,

    /// <summary>Blocks clicks and drags.</summary>
    Mask,

    /// <summary>Blocks clicks only, and they hide the window.</summary>
    Exclusive,

    /// <summary>Blocks clicks and drags. When the window closes, the map can be zoomed again.</summary>
    ALLMask,

    /// <summary>No mask, but hidden as soon as a new window is made above it.</summary>
    PopUpExclusive,

    /// <summary>No mask, but the window lies above the tabs as a popup does.</summary>
    PopupNoMask,

    /// <summary>Blocks clicks only.</summary>
    CanDragBlockClick,

    /// <summary>Blocks clicks and drags, and a click hides the window.</summary>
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
