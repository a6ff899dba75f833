using Dizi.Game.Sprite.Fight;
using Dizi.Game.Utils;

namespace Dizi;

/// <summary>
/// Lets the finger move the battle camera: between fights it swings from the tilted view to the one from above, in a fight it pans over the
/// field. Until the player pans, the camera keeps the fight in view, or follows his army. Poses are local, and each has a twin for the
/// inner 5 x 5 board.
/// </summary>
public sealed class FightingCamController : Component
{
    const float UnitsPerPixel = .01f;
    const float FarthestGround = 100;
    const float FramingRate = 2.2f;

    /// <summary>
    /// Where a wide view leaves room at both sides, the tilted camera comes closer and looks down by this angle, or those in front would
    /// cover the feet of those behind them. The inner board has fewer rows, and more land before the enemy, which a flatter view shortens.
    /// </summary>
    const float WideTilt = 49, WideTilt5X5 = 43;

    public float followSpeed = 3;
    public float dragSpeed = 2;

    /// <summary>The pixels of drag from one view to the other.</summary>
    public float maxDargDisX = 400;

    public bool limitDragScreenBorder = true;

    /// <summary>What the main menu takes at the foot of the screen while it stays over a fight, in units of a screen 1920 high.</summary>
    public float menuHeight;

    /// <summary>Between fights the camera is tilted to the board. Otherwise it keeps the view of the fight.</summary>
    public bool isOpenPerspectiveRotation = true;

    public Vector3 maxHeadUpPosition = new(4.4f, 3, 7.81f), maxHeadUpPosition5X5 = new(9.57f, -3.01f, 7.81f);
    public Vector3 maxHeadUpRotation = new(85, 90, 0), maxHeadUpRotation5X5 = new(90, 90, 0);
    public Vector3 maxTiltPosition = new(-.64f, 1, 5.8f), maxTiltPosition5X5 = new(3.19f, -3.65f, 6.28f);
    public Vector3 maxTiltRotation = new(49.6f, 73.95f, 0), maxTiltRotation5X5 = new(49.6f, 72.45f, 0);

    readonly List<SceneObject> hits = [];

    /// <summary>Where the finger came down, was in the last frame, and is.</summary>
    Vector2 touchStart, lastTouch, touch;

    /// <summary>From the place on the ground that the camera looks at to the camera.</summary>
    Vector3 offsetFromGround;

    /// <summary>The place from which the player's panning counts.</summary>
    Vector3 panOrigin;

    bool canDrag;
    bool isDragging;
    bool isFollowing;

    /// <summary>The player has chosen his own view of this fight.</summary>
    bool isPanned;

    /// <summary>For how long the camera has followed the army.</summary>
    float followedSeconds;

    /// <summary>Seconds of following after which a drag may take over.</summary>
    float dragEnableDelay = 2;

    /// <summary>The view's width to height, as it was last fitted.</summary>
    float shape;

    /// <summary>Where the camera is between the tilted view, 0, and the one from above, 1.</summary>
    float above;

    float aboveAtDragStart;

    /// <summary>A fight that nobody watches has no camera; the controller then has nothing to move.</summary>
    public static FightingCamController I => field = field.Alive ?? CameraNode().GetOrAdd<FightingCamController>();

    public Vector3 MaxHeadUpPosition => Near(GameConfig.ShowRange7X7 ? maxHeadUpPosition : maxHeadUpPosition5X5, MaxHeadUpRotation);
    public Vector3 MaxHeadUpRotation => GameConfig.ShowRange7X7 ? maxHeadUpRotation : maxHeadUpRotation5X5;
    public Vector3 MaxTiltPosition => Near(GameConfig.ShowRange7X7 ? maxTiltPosition : maxTiltPosition5X5, MaxTiltRotation);

    public Vector3 MaxTiltRotation
    {
        get
        {
            var usual = GameConfig.ShowRange7X7 ? maxTiltRotation : maxTiltRotation5X5;
            return usual with { X = float.Lerp(usual.X, GameConfig.ShowRange7X7 ? WideTilt : WideTilt5X5, RoomBeside) };
        }
    }

    /// <summary>The angles at which a flat figure faces the camera; while that is off, those that it will begin with.</summary>
    public Vector3 FigureRotation => SceneObject.Find<Camera>() is { Enabled: true } ? Transform.LocalEuler : RestRotation;

    float RoomBeside => SceneObject.Find<Camera>() is { } camera ? FightFraming.RoomBeside(camera) : 0;

    Vector3 RestRotation => isOpenPerspectiveRotation ? MaxTiltRotation : GameConfig.MAIN_CAMERA_DEFAULT_EULER;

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

        var sight = new Ray(Transform.Position, Transform.Forward);
        bool seesGround = Physics.Cast(sight, out var hit, FarthestGround, LayerUtils.LAYER_MASK_BATTLE_AREA);
        offsetFromGround = seesGround ? Transform.Position - hit.Point : GameConfig.MAIN_CAMERA_DEFAULT_POS;
        panOrigin = GameConfig.MAIN_CAMERA_DEFAULT_POS;
        Enabled = true;
    }

    /// <summary>Leaves the camera to others.</summary>
    public void Dispose()
    {
        canDrag = false;
        isDragging = false;
        isFollowing = false;
        Enabled = false;
    }

    public void StartDrag()
    {
        canDrag = true;
        isFollowing = false;
        isPanned = false;
    }

    public void EndDrag() => canDrag = false;

    /// <summary>Turns to the board and the enemy between fights, from where the player has swung the camera.</summary>
    public void ShowBoard()
    {
        var position = Vector3.Lerp(MaxTiltPosition, MaxHeadUpPosition, above);
        var rotation = Vector3.Lerp(MaxTiltRotation, MaxHeadUpRotation, above);
        Turn(position, rotation);
    }

    /// <summary>Follows the player's army. After a while a drag may take over.</summary>
    public void StartFollow()
    {
        canDrag = false;
        isFollowing = true;
        followedSeconds = 0;
    }

    /// <summary>The middle of the player's living units, as long as both armies have any.</summary>
    public bool GetPlayerArmyCenter(out Vector3 center)
    {
        center = default;
        if (GameLevelMgr.I.gameLevel.AliveSpriteCount == 0) return false;

        var living = GameLevelMgr.I.playerArmy.armyFormation
            .SelectMany(cell => cell.GetMatrixActors())
            .Where(unit => !unit.Data.IsDie)
            .ToList();
        foreach (var unit in living) center += unit.MoveComp.WorldPos / living.Count;
        return living.Count > 0;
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
        if (isFollowing)
            UpdateFollow();
        else if (canDrag && SceneBattleManager.I.IsFighting && !isPanned)
            FrameFight();

        if (canDrag && isDragging && !InputMgr.I.SynthesisCtrl.IsActorDraging) Drag();
    }

    static SceneObject CameraNode() => GameInstance.MainCamera.Alive?.SceneObject.Alive ?? new SceneObject("NoCamera");

    void Drag()
    {
        var step = touch - lastTouch;
        lastTouch = touch;
        isFollowing = false;
        if (step.LengthSquared() < 1) return;

        if (isOpenPerspectiveRotation && !SceneBattleManager.I.IsFighting)
        {
            above = Math.Clamp(aboveAtDragStart - (touch.X - touchStart.X) / maxDargDisX, 0, 1);
            ShowBoard();
        }
        else
        {
            Pan(step);
        }
    }

    /// <summary>The usual place, or as much of the way to the nearest one as there is room beside the board.</summary>
    Vector3 Near(Vector3 usual, Vector3 rotation)
    {
        float room = RoomBeside;
        if (room == 0 || SceneObject.Find<Camera>() is not { } camera) return usual;

        return Vector3.Lerp(usual, BoardFraming.PlaceFor(camera, rotation), room);
    }

    /// <summary>Shows the board anew when the player has given the window another shape.</summary>
    void FitToShape()
    {
        if (SceneObject.Find<Camera>() is not { } camera || camera.Aspect == shape) return;

        bool hasChanged = shape != 0;
        shape = camera.Aspect;
        if (hasChanged && isOpenPerspectiveRotation && !SceneBattleManager.I.IsInBattle) ShowBoard();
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
        if (!canDrag || over != null || InputMgr.I.SynthesisCtrl.IsActorDraging) return Hand.None;

        return InputHandleDataLocator.I.Current?.IsResponseDragHandle() == true ? Hand.Drag : Hand.None;
    }

    void OnTouchHeld(GestureData gesture) => touch = gesture.Position;

    void OnTouchUp(GestureData gesture) => isDragging = false;

    /// <summary>Moves the camera after the player's army, by one step of a critically damped spring that starts at rest.</summary>
    void UpdateFollow()
    {
        followedSeconds += Clock.Delta;
        canDrag |= followedSeconds >= dragEnableDelay;
        if (!GetPlayerArmyCenter(out var center)) return;

        var target = center with { Y = 0 } + offsetFromGround;
        float x = 2 * followSpeed * Clock.Delta;
        float decay = 1 + x + .48f * x * x + .235f * x * x * x; // Nearly e to the x.
        Transform.Position = target + (Transform.Position - target) * (1 + x) / decay;
    }

    void FrameFight()
    {
        if (SceneObject.Find<Camera>() is not { Enabled: true } camera) return;
        if (FightFraming.PlaceFor(camera, menuHeight) is not { } place) return;

        Transform.Position = Vector3.Lerp(place, Transform.Position, MathF.Exp(-FramingRate * Clock.Delta));
        panOrigin = Transform.LocalPosition;
    }

    void Turn(Vector3 position, Vector3 rotation)
    {
        Transform.LocalPosition = position;
        Transform.LocalEuler = rotation;
        EventMgr.FireEvent(TEventType.PlayerFormationDragRotation, rotation);
    }

    /// <summary>Moves the camera by what the pointer was dragged. A step over the border isn't taken at all.</summary>
    void Pan(Vector2 pixels)
    {
        isPanned = true;
        var yaw = Quaternion.FromEuler(new(0, GameConfig.MAIN_CAMERA_DEFAULT_EULER.Y, 0));
        var offset = Vector3.Transform(Transform.LocalPosition - panOrigin, Quaternion.Conjugate(yaw));
        offset -= pixels.OnGround * dragSpeed * UnitsPerPixel;

        var border = GameConfig.BATTLE_CAMERA_DRAG_SCREEN_BORDER;
        bool isOutside = offset.X < border.X || offset.X > border.Z || offset.Z > border.Y || offset.Z < border.W;
        if (!limitDragScreenBorder || !isOutside)
            Transform.LocalPosition = panOrigin + Vector3.Transform(offset, yaw);
    }
}
