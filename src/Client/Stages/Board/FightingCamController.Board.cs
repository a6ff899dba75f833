using Dizi.Game.Sprite.Fight;

namespace Dizi;

// The views of the board between fights. All positions and angles are local. Names that end in 5X5 are for the inner board.
public sealed partial class FightingCamController
{
    /// <summary>Downward angles of the tilted camera in a wide view, where it moves closer.</summary>
    const float WideTilt = 49, WideTilt5X5 = 43;

    /// <summary>Distance in pixels that has to be dragged to get from one view to the other.</summary>
    public float maxDargDisX = 400;

    /// <summary>
    /// Whether the camera is tilted towards the board between fights. If not, it keeps the view of the fight, but nothing turns this off.
    /// </summary>
    public bool isOpenPerspectiveRotation = true;

    public Vector3 maxHeadUpPosition = new(4.4f, 3, 7.81f), maxHeadUpPosition5X5 = new(9.57f, -3.01f, 7.81f);
    public Vector3 maxHeadUpRotation = new(85, 90, 0), maxHeadUpRotation5X5 = new(90, 90, 0);
    public Vector3 maxTiltPosition = new(-.64f, 1, 5.8f), maxTiltPosition5X5 = new(3.19f, -3.65f, 6.28f);
    public Vector3 maxTiltRotation = new(49.6f, 73.95f, 0), maxTiltRotation5X5 = new(49.6f, 72.45f, 0);

    /// <summary>Aspect ratio of the view when it was last checked; 0 before.</summary>
    float shape;

    /// <summary>Position of the camera between the tilted view (0) and the view from above (1).</summary>
    float above;

    float aboveAtDragStart;

    public Vector3 MaxHeadUpPosition => Near(GameConfig.ShowRange7X7 ? maxHeadUpPosition : maxHeadUpPosition5X5, MaxHeadUpRotation);
    public Vector3 MaxHeadUpRotation => GameConfig.ShowRange7X7 ? maxHeadUpRotation : maxHeadUpRotation5X5;
    public Vector3 MaxTiltPosition => Near(GameConfig.ShowRange7X7 ? maxTiltPosition : maxTiltPosition5X5, MaxTiltRotation);

    public Vector3 MaxTiltRotation
    {
        get
        {
            var usual = GameConfig.ShowRange7X7 ? maxTiltRotation : maxTiltRotation5X5;
            return usual with { X = float.Lerp(usual.X, GameConfig.ShowRange7X7 ? WideTilt : WideTilt5X5, SpareWidthRatio) };
        }
    }

    /// <summary>Angles at which flat figures face the camera. While it is off, these are its usual angles between fights.</summary>
    public Vector3 FigureRotation => SceneObject.Find<Camera>() is { Enabled: true } ? Transform.LocalEuler : RestRotation;

    float SpareWidthRatio => SceneObject.Find<Camera>() is { } camera ? FightFraming.SpareWidthRatio(camera) : 0;

    Vector3 RestRotation => isOpenPerspectiveRotation ? MaxTiltRotation : GameConfig.MAIN_CAMERA_DEFAULT_EULER;

    /// <summary>Shows the board and the enemy between fights, from the angle that the player has chosen.</summary>
    public void ShowBoard()
    {
        var position = Vector3.Lerp(MaxTiltPosition, MaxHeadUpPosition, above);
        var rotation = Vector3.Lerp(MaxTiltRotation, MaxHeadUpRotation, above);
        Turn(position, rotation);
    }

    /// <param name="pixels">Distance of the finger to the right of the point where it touched the screen.</param>
    void TiltByDrag(float pixels)
    {
        above = Math.Clamp(aboveAtDragStart - pixels / maxDargDisX, 0, 1);
        ShowBoard();
    }

    /// <summary>
    /// Returns a position between the standard one and the closest possible one, depending on how much room there is beside the board.
    /// </summary>
    Vector3 Near(Vector3 usual, Vector3 rotation)
    {
        float room = SpareWidthRatio;
        if (room == 0 || SceneObject.Find<Camera>() is not { } camera) return usual;

        return Vector3.Lerp(usual, BoardFraming.CameraPositionFor(camera, rotation), room);
    }

    /// <summary>Adjusts the view of the board when the window's aspect ratio changes.</summary>
    void FitToAspect()
    {
        if (SceneObject.Find<Camera>() is not { } camera || camera.Aspect == shape) return;

        bool hasChanged = shape != 0;
        shape = camera.Aspect;
        if (hasChanged && isOpenPerspectiveRotation && !SceneBattleManager.I.IsInBattle) ShowBoard();
    }

    void Turn(Vector3 position, Vector3 rotation)
    {
        Transform.LocalPosition = position;
        Transform.LocalEuler = rotation;
        EventMgr.FireEvent(TEventType.PlayerFormationDragRotation, rotation);
    }
}
