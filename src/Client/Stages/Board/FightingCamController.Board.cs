using Dizi.Game.Sprite.Fight;

namespace Dizi;

// The views of the board between fights. Poses are local, and each has a twin for the inner 5 x 5 board.
public sealed partial class FightingCamController
{
    /// <summary>
    /// Where a wide view leaves room at both sides, the tilted camera comes closer and looks down by this angle, or those in front would
    /// cover the feet of those behind them. The inner board has fewer rows, and more land before the enemy, which a flatter view shortens.
    /// </summary>
    const float WideTilt = 49, WideTilt5X5 = 43;

    /// <summary>The pixels of drag from one view to the other.</summary>
    public float maxDargDisX = 400;

    /// <summary>Between fights the camera is tilted to the board. Otherwise it keeps the view of the fight.</summary>
    public bool isOpenPerspectiveRotation = true;

    public Vector3 maxHeadUpPosition = new(4.4f, 3, 7.81f), maxHeadUpPosition5X5 = new(9.57f, -3.01f, 7.81f);
    public Vector3 maxHeadUpRotation = new(85, 90, 0), maxHeadUpRotation5X5 = new(90, 90, 0);
    public Vector3 maxTiltPosition = new(-.64f, 1, 5.8f), maxTiltPosition5X5 = new(3.19f, -3.65f, 6.28f);
    public Vector3 maxTiltRotation = new(49.6f, 73.95f, 0), maxTiltRotation5X5 = new(49.6f, 72.45f, 0);

    /// <summary>The view's width to height, as it was last fitted.</summary>
    float shape;

    /// <summary>Where the camera is between the tilted view, 0, and the one from above, 1.</summary>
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
            return usual with { X = float.Lerp(usual.X, GameConfig.ShowRange7X7 ? WideTilt : WideTilt5X5, RoomBeside) };
        }
    }

    /// <summary>The angles at which a flat figure faces the camera; while that is off, those that it will begin with.</summary>
    public Vector3 FigureRotation => SceneObject.Find<Camera>() is { Enabled: true } ? Transform.LocalEuler : RestRotation;

    float RoomBeside => SceneObject.Find<Camera>() is { } camera ? FightFraming.RoomBeside(camera) : 0;

    Vector3 RestRotation => isOpenPerspectiveRotation ? MaxTiltRotation : GameConfig.MAIN_CAMERA_DEFAULT_EULER;

    /// <summary>Turns to the board and the enemy between fights, from where the player has swung the camera.</summary>
    public void ShowBoard()
    {
        var position = Vector3.Lerp(MaxTiltPosition, MaxHeadUpPosition, above);
        var rotation = Vector3.Lerp(MaxTiltRotation, MaxHeadUpRotation, above);
        Turn(position, rotation);
    }

    /// <param name="pixels">How far the finger is to the right of where it came down.</param>
    void Swing(float pixels)
    {
        above = Math.Clamp(aboveAtDragStart - pixels / maxDargDisX, 0, 1);
        ShowBoard();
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

    void Turn(Vector3 position, Vector3 rotation)
    {
        Transform.LocalPosition = position;
        Transform.LocalEuler = rotation;
        EventMgr.FireEvent(TEventType.PlayerFormationDragRotation, rotation);
    }
}
