using Dizi.Game.Sprite.Fight;

namespace Dizi;

/// <summary>
/// Lets the finger move the battle camera: between fights it swings from the tilted view to the one from above, in a fight it pans over the
/// field. Until the player pans, the camera keeps the fight in view, or follows his army.
/// </summary>
public sealed partial class FightingCamController : Component
{
    readonly List<SceneObject> hits = [];

    Lead lead;

    /// <summary>The finger came down where it may move the camera.</summary>
    bool isDragging;

    /// <summary>Where the finger came down, was in the last frame, and is.</summary>
    Vector2 touchStart, lastTouch, touch;

    /// <summary>Who moves the camera while a fight is on.</summary>
    enum Lead
    {
        /// <summary>It stays, or others move it. The finger can't, between fights neither.</summary>
        Nobody,

        /// <summary>It keeps the fight in view by itself, until the player pans.</summary>
        Fight,

        /// <summary>The player has chosen his own view of this fight.</summary>
        Player,

        /// <summary>It goes after the player's army. After a while a drag may take over.</summary>
        Army,
    }

    /// <summary>A fight that nobody watches has no camera; the controller then has nothing to move.</summary>
    public static FightingCamController I => field = field.Alive ?? CameraNode().GetOrAdd<FightingCamController>();

    bool CanDrag => lead switch
    {
        Lead.Nobody => false,
        Lead.Army => followedSeconds >= dragEnableDelay,
        _ => true,
    };

    /// <summary>Takes charge of the camera. Dragging begins with <see cref="StartDrag"/>.</summary>
    public void Init(bool NoSetCameraPos = false, bool ShowTerrainGrid = true)
    {
        Dispose();
        dragEnableDelay = CH<CConfigDizi>.I(1)?.Q5 ?? dragEnableDelay;
        GameConfig.ShowRange7X7 = TerrainMgr.IsWholeBoardOpen;
        above = 0;
        menuHeight = 0;

        if (!isOpenPerspectiveRotation || !NoSetCameraPos)
            Turn(isOpenPerspectiveRotation ? MaxTiltPosition : GameConfig.MAIN_CAMERA_DEFAULT_POS, RestRotation);
        if (isOpenPerspectiveRotation)
            GameInstance.TerrainPhanlanxBGRootTran.SceneObject.Active = ShowTerrainGrid;

        MeasureGround();
        panOrigin = GameConfig.MAIN_CAMERA_DEFAULT_POS;
        Enabled = true;
    }

    /// <summary>Leaves the camera to others.</summary>
    public void Dispose()
    {
        lead = Lead.Nobody;
        isDragging = false;
        Enabled = false;
    }

    public void StartDrag() => lead = Lead.Fight;

    /// <summary>A camera that follows the army goes on.</summary>
    public void EndDrag()
    {
        if (lead != Lead.Army) lead = Lead.Nobody;
    }

    protected override void OnEnable()
    {
        Gestures.TouchStart += OnTouchStart;
        Gestures.TouchHeld += OnTouchHeld;
        Gestures.TouchUp += OnTouchUp;
        UIInput.Beneath += ReachAt;
    }

    protected override void OnDisable()
    {
        Gestures.TouchStart -= OnTouchStart;
        Gestures.TouchHeld -= OnTouchHeld;
        Gestures.TouchUp -= OnTouchUp;
        UIInput.Beneath -= ReachAt;
    }

    protected override void OnLateUpdate()
    {
        FitToShape();
        if (lead == Lead.Army) FollowArmy();
        if (lead == Lead.Fight && SceneBattleManager.I.IsFighting) FrameFight();
        if (CanDrag && isDragging && !InputMgr.I.SynthesisCtrl.IsActorDraging) Drag();
    }

    static SceneObject CameraNode() => GameInstance.MainCamera.Alive?.SceneObject.Alive ?? new SceneObject("NoCamera");

    void Drag()
    {
        var step = touch - lastTouch;
        lastTouch = touch;
        if (lead == Lead.Army) lead = Lead.Fight;
        if (step.LengthSquared() < 1) return;

        if (isOpenPerspectiveRotation && !SceneBattleManager.I.IsFighting)
            Swing(touch.X - touchStart.X);
        else
            Pan(step);
    }

    void OnTouchStart(GestureData gesture)
    {
        // What begins on a button or on the menu is no drag of the field.
        UIInput.Hits(gesture.Position, hits);
        isDragging = ReachAt(gesture.Position, hits.FirstOrDefault()).Hand == Hand.Drag;
        touchStart = gesture.Position;
        lastTouch = gesture.Position;
        touch = gesture.Position;
        aboveAtDragStart = above;
    }

    Reach ReachAt(Vector2 point, SceneObject? over)
    {
        if (!CanDrag || over != null || InputMgr.I.SynthesisCtrl.IsActorDraging) return Hand.None;

        return InputHandleDataLocator.I.Current?.IsResponseDragHandle() == true ? Hand.Drag : Hand.None;
    }

    void OnTouchHeld(GestureData gesture) => touch = gesture.Position;

    void OnTouchUp(GestureData gesture) => isDragging = false;
}
