namespace UI;

/// <summary>
/// The mask behind a window: what it blocks, and which touches on it hide the window. <c>UIBase.Rules</c> has the complete table.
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

    /// <summary>No mask, but the window is hidden as soon as another one is created above it.</summary>
    PopUpExclusive,

    /// <summary>No mask, but the window counts as a popup over the tabs.</summary>
    PopupNoMask,

    /// <summary>Blocks clicks only.</summary>
    CanDragBlockClick,

    /// <summary>Blocks clicks and drags, and a click hides the window.</summary>
    MaskClick,
}

public enum EUIResCacheTypeEnum
{
    /// <summary>The window is kept when it is hidden.</summary>
    CACHE,

    /// <summary>The window is destroyed when it is hidden.</summary>
    IMMEDIATELY,
}

/// <summary>Order of a UIBase window within its sorting layer. Higher values are drawn on top.</summary>
public enum ESortingOrder
{
    FlyRes = -2,
    Map = -1,

    /// <summary>Assigned by <see cref="WndMgr"/> when the window is shown.</summary>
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

/// <summary>The sorting layers used by UIBase windows.</summary>
public static class CustomSortingLayer
{
    public static readonly int LeftoverPopup = Layers.SortingIndex("LeftoverPopup");
    public static readonly int SceneEffect = Layers.SortingIndex("SceneEffect");
    public static readonly int SceneUI = Layers.SortingIndex("SceneUI");
    public static readonly int MainUI = Layers.SortingIndex("MainUI");
    public static readonly int Dialog = Layers.SortingIndex("PopupDialog");
}

/// <summary>Exceptions for UIBase windows that are mere overlays or part of the main screen.</summary>
[Flags]
public enum WindowTraits
{
    None = 0,

    /// <summary>The window goes to the bottom of the stack, so that those above it receive the back key.</summary>
    NeverTop = 1,

    /// <summary><see cref="WndMgr.FindPopupCountExceptType{T}"/> doesn't count the window.</summary>
    Uncounted = 2,

    /// <summary>The window stays when all windows are hidden.</summary>
    StaysUp = 4,

    /// <summary>The window stays when all windows except the main screen are hidden.</summary>
    MainScreen = 8,

    /// <summary>The window points at a control in another window, which must not move in the meantime.</summary>
    Points = 16,
}
