using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content")] public HudParchment Parchment;

    /// <summary>
    /// Whether the map is in its parchment state, from the start of the transition. Also true while the map is covered or hidden;
    /// <see cref="HudParchment.IsVisible"/> tells whether the player is there.
    /// </summary>
    public bool paperMap { get; private set; }

    /// <summary>Called when the map switches to the parchment or back. The buttons in the corners are hidden over the parchment.</summary>
    public void ShowParchment(bool shown)
    {
        paperMap = shown;
        SetMainMenuActive(!shown);
    }

    /// <inheritdoc cref="HudParchment.OndrawHighMapClick"/>
    public void OndrawHighMapClick() => Parchment.OndrawHighMapClick();
}

/// <summary>
/// Controls for the parchment, which replaces the land when the camera is very high, and for the areas shown there that alliances fight
/// over.
/// </summary>
public sealed class HudParchment(SceneObject root) : HudPart(root)
{
    const float ZoomSeconds = .5f;

    [PopupField("MapNarrow")] public SceneObject MapNarrow;
    [PopupField("MapNarrow/composeButton")] SceneObject heightButton;
    [PopupField("AllianceWar")] SceneObject allianceWarObj;
    [PopupField("AllianceWar/ShowMapBtn/Icon/Icon1")] Image allianceShowMapIconBtnImg;

    bool isRiseQueued;

    /// <summary>Whether the map's tab is open and the camera has arrived above the parchment.</summary>
    public bool IsVisible { get; private set; }

    static bool IsCameraHigh => MapCameraMgr.currentCameraHeight >= RMap.MIN_PAGER_CAMERA_HEIGHT;

    static bool IsCameraIdle =>
        MapDelayInitMgr.I.MapInitStatus == ModuleInitStatus.INIT_DONE && RMap.FadingTransitionFinished && !MapCameraMgr.isMovingToTarget;

    static bool IsWarAreaShown => WndMgr.IsUIShow<UIAllianceWarArea>();

    /// <summary>Shows or hides the button that switches between land and parchment. Hiding it also hides the areas.</summary>
    public void SetDrawMapActive(bool active)
    {
        // Also activate its parent, which stays hidden after a battle has covered the screen.
        MapNarrow.Active = active;
        heightButton.Active = active;
        if (active) return;

        allianceWarObj.Active = false;
        WndMgr.Hide<UIAllianceWarArea>();
    }

    /// <summary>Shows the buttons for the alliance wars if the camera is above the parchment.</summary>
    public void ShowWarButtons(string tab) => allianceWarObj.Active = tab == WORLD && IsVisible;

    /// <summary>
    /// Moves the camera up to the parchment, or shows the alliances' areas if it is already there. Waits until the camera has stopped,
    /// since it still moves if the map has just been opened.
    /// </summary>
    public void QueueRise() => isRiseQueued = true;

    /// <summary>Moves the camera up to the parchment or back down to the land, above the same position.</summary>
    public void OndrawHighMapClick()
    {
        if (!IsCameraIdle) return;

        var place = MapMgr.GetLookAtPosition();
        GameAudio.PlayAudio(IsCameraHigh ? AudioID.CameraZoomIn : AudioID.CameraZoomOut);
        if (IsCameraHigh)
            RMap.FlyTo(place);
        else
            RMap.RiseToParchment(place, ZoomSeconds);
    }

    public override void OnUpdate(float deltaTime)
    {
        ShowAreas();
        RiseIfQueued();
    }

    protected override void OnLoad()
    {
        heightButton.OnClick(OndrawHighMapClick);
        allianceWarObj.Child("ShowMapBtn/Icon").OnClick(OnClickAllianceWarAreaBtn);
        allianceWarObj.Child("ShowIconBtn/Icon").OnClick(() => EventMgr.FireEvent(TEventType.AllianceWarAreaIconActivity, IsWarAreaShown));
        OnUpdateAllianceShowMapIcon(IsWarAreaShown);
    }

    /// <summary>Shows or hides the areas of the alliances with the parchment, unless the player has turned them off.</summary>
    void ShowAreas()
    {
        // If the player left the map here, the camera is still high when it starts to fly to their city the next time.
        bool hasArrived = IsCameraHigh && (IsVisible || !MapCameraMgr.isMovingToTarget);
        bool isOver = !Hud.isCity && Tab == WORLD && hasArrived;
        if (isOver == IsVisible) return;

        IsVisible = isOver;
        allianceWarObj.Active = isOver;
        if (Tab == WORLD) Hud.CheckShowUnionMoveCityTips();
        if (!isOver)
            WndMgr.Hide<UIAllianceWarArea>();
        else if (AllianceGameData.I.AllianceWarData.IsAutoOpenUIAllianceWarArea)
            WndMgr.Show<UIAllianceWarArea>();
    }

    void RiseIfQueued()
    {
        if (Hud.isCity) isRiseQueued = false;
        if (!isRiseQueued || !IsCameraIdle) return;

        isRiseQueued = false;
        if (IsCameraHigh)
            WndMgr.Show<UIAllianceWarArea>();
        else
            OndrawHighMapClick();
    }

    [PopupEvent(TEventType.BackKeyUnhandled)]
    void OnBackKey()
    {
        if (IsVisible) OndrawHighMapClick();
    }

    static void OnClickAllianceWarAreaBtn()
    {
        bool opens = !IsWarAreaShown;
        AllianceGameData.I.AllianceWarData.IsAutoOpenUIAllianceWarArea = opens;
        if (opens)
            WndMgr.Show<UIAllianceWarArea>();
        else
            WndMgr.Hide<UIAllianceWarArea>();
    }

    [PopupEvent(TEventType.AllianceWarAreaIconActivity)]
    void OnUpdateAllianceShowMapIcon(bool isOn) => allianceShowMapIconBtnImg.Enabled = isOn;
}
