using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content")] public HudParchment Parchment;

    /// <summary>
    /// Whether the map is a drawing: from the moment at which it begins to turn into one, and whatever lies over it.
    /// <see cref="HudParchment.IsInSight"/> tells whether the player looks at that.
    /// </summary>
    public bool paperMap { get; private set; }

    /// <summary>The corner buttons make way for the drawing, and come back with the land.</summary>
    public void ShowParchment(bool shown)
    {
        paperMap = shown;
        SetMainMenuActive(!shown);
    }

    /// <inheritdoc cref="HudParchment.OndrawHighMapClick"/>
    public void OndrawHighMapClick() => Parchment.OndrawHighMapClick();
}

/// <summary>
/// The way up to the parchment, as which the map is drawn when it is seen from far above, and the areas for which alliances fight there.
/// </summary>
public sealed class HudParchment(SceneObject root) : HudPart(root)
{
    const float ZoomSeconds = .5f;

    [PopupField("MapNarrow")] public SceneObject MapNarrow;
    [PopupField("MapNarrow/composeButton")] SceneObject drawDownMapBtn;
    [PopupField("AllianceWar")] SceneObject allianceWarObj;
    [PopupField("AllianceWar/ShowMapBtn/Icon/Icon1")] Image allianceShowMapIconBtnImg;

    bool wantsToRise;

    /// <summary>Whether the player is at the map, and its camera has arrived over the drawing.</summary>
    public bool IsInSight { get; private set; }

    static bool IsCameraHigh => MapCameraMgr.currentCameraHeight >= RMap.MIN_PAGER_CAMERA_HEIGHT;

    static bool IsCameraResting =>
        MapDelayInitMgr.I.MapInitStatus == ModuleInitStatus.INIT_DONE && RMap.FadingTransitionFinished && !MapCameraMgr.isMovingToTarget;

    static bool IsWarAreaShown => WndMgr.IsUIShow<UIAllianceWarArea>();

    /// <summary>Shows the button that leads up and down. Without it the areas are hidden, too.</summary>
    public void SetDrawMapActive(bool active)
    {
        // The node that holds the button, too, since a visit to the board leaves it hidden.
        MapNarrow.Active = active;
        drawDownMapBtn.Active = active;
        if (active) return;

        allianceWarObj.Active = false;
        WndMgr.Hide<UIAllianceWarArea>();
    }

    /// <summary>Shows the buttons for the alliances' wars, once the camera is high enough to see them.</summary>
    public void ShowWarButtons(string tab) => allianceWarObj.Active = tab == WORLD && IsInSight;

    /// <summary>Shows the areas of the alliances as soon as the camera rests: it still flies when the map has only just opened.</summary>
    public void RiseSoon() => wantsToRise = true;

    /// <summary>Lifts the map's camera to the parchment, or brings it down again, over the place that is being looked at.</summary>
    public void OndrawHighMapClick()
    {
        if (!IsCameraResting) return;

        var place = MapMgr.GetLookAtPosition();
        GameAudio.PlayAudio(IsCameraHigh ? AudioID.CameraZoomIn : AudioID.CameraZoomOut);
        if (IsCameraHigh)
            RMap.FlyTo(place);
        else
            RMap.RiseOver(place, ZoomSeconds);
    }

    public override void OnUpdate(float deltaTime)
    {
        ShowAreas();
        Rise();
    }

    protected override void OnLoad()
    {
        drawDownMapBtn.OnClick(OndrawHighMapClick);
        allianceWarObj.Child("ShowMapBtn/Icon").OnClick(OnClickAllianceWarAreaBtn);
        allianceWarObj.Child("ShowIconBtn/Icon").OnClick(() => EventMgr.FireEvent(TEventType.AllianceWarAreaIconActivity, IsWarAreaShown));
        OnUpdateAllianceShowMapIcon(IsWarAreaShown);
    }

    /// <summary>Shows the areas of the alliances on the parchment, unless the player has put them away.</summary>
    void ShowAreas()
    {
        // A player who left the map up there begins over his city the next time, as soon as the camera moves.
        bool hasArrived = IsCameraHigh && (IsInSight || !MapCameraMgr.isMovingToTarget);
        bool isOver = !Hud.isCity && Tab == WORLD && hasArrived;
        if (isOver == IsInSight) return;

        IsInSight = isOver;
        allianceWarObj.Active = isOver;
        if (Tab == WORLD) Hud.CheckShowUnionMoveCityTips();
        if (!isOver)
            WndMgr.Hide<UIAllianceWarArea>();
        else if (AllianceGameData.I.AllianceWarData.IsAutoOpenUIAllianceWarArea)
            WndMgr.Show<UIAllianceWarArea>();
    }

    void Rise()
    {
        if (Hud.isCity) wantsToRise = false;
        if (!wantsToRise || !IsCameraResting) return;

        wantsToRise = false;
        if (IsCameraHigh)
            WndMgr.Show<UIAllianceWarArea>();
        else
            OndrawHighMapClick();
    }

    [PopupEvent(TEventType.BackKeyFree)]
    void OnBackKey()
    {
        if (IsInSight) OndrawHighMapClick();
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
