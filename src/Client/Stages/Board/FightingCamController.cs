using Dizi.Game.Sprite.Fight;

namespace Dizi;

/// <summary>
/// Lets the player drag the battle camera. Between fights, it swings between the tilted view and the view from above. During a fight, it
/// pans across the battlefield. Until the player pans, the camera keeps the fight in view.
/// </summary>
public sealed partial class FightingCamController : Component
{
    readonly List<SceneObject> hits = [];

    Lead lead;

    /// <summary>Whether the finger touched the screen in a place where it can move the camera.</summary>
    bool isDragging;

    /// <summary>Position of the finger when it touched the screen, at the last call of <see cref="Drag"/>, and now.</summary>
    Vector2 touchStart, lastTouch, touch;

    /// <summary>What moves the camera during a fight.</summary>
    enum Lead
    {
        /// <summary>The player can't drag the camera, not even between fights.</summary>
        Nobody,

        /// <summary>The camera keeps the fight in view until the player pans.</summary>
        Fight,

        /// <summary>The player has chosen their own view of this fight.</summary>
        Player,

        /// <summary>Unused: the camera follows the player's army. After a while, the player can drag it.</summary>
        Army,
    }

    /// <summary>If the battle camera's scene isn't loaded, as in some tests, the controller moves an empty object.</summary>
    public static FightingCamController I => field = field.Alive ?? CameraNode().GetOrAdd<FightingCamController>();

    bool CanDrag => lead switch
    {
        Lead.Nobody => false,
        Lead.Army => followedSeconds >= dragEnableDelay,
        _ => true,
    };

    /// <summary>Takes control of the camera. The player can't drag it yet.</summary>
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

    /// <summary>Releases control of the camera.</summary>
    public void Dispose()
    {
        lead = Lead.Nobody;
        isDragging = false;
        Enabled = false;
    }

    public void StartDrag() => lead = Lead.Fight;

    /// <summary>Doesn't affect a camera that is following the army.</summary>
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
        FitToAspect();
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
            TiltByDrag(touch.X - touchStart.X);
        else
            Pan(step);
    }

    void OnTouchStart(GestureData gesture)
    {
        // A drag that starts on a button or on the menu doesn't move the camera.
        UIInput.FindHits(gesture.Position, hits);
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
