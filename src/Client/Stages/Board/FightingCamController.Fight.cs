using Dizi.Game.Utils;

namespace Dizi;

// The view of a fight.
public sealed partial class FightingCamController
{
    const float UnitsPerPixel = .01f;
    const float MaxGroundDistance = 100;
    const float FramingRate = 2.2f;

    public float followSpeed = 3;
    public float dragSpeed = 2;

    public bool limitDragScreenBorder = true;

    /// <summary>Height of the main menu at the bottom of the screen if it stays open during a fight, for a screen height of 1920.</summary>
    public float menuHeight;

    /// <summary>Offset of the camera from the point on the ground that it looks at.</summary>
    Vector3 offsetFromGround;

    /// <summary>The position from which the player's panning is measured.</summary>
    Vector3 panOrigin;

    /// <summary>For how long the camera has followed the army.</summary>
    float followedSeconds;

    /// <summary>Seconds for which the camera follows the army before the player can drag it.</summary>
    float dragEnableDelay = 2;

    /// <summary>Follows the player's army. After a while, the player can drag the camera. The game doesn't use this.</summary>
    public void StartFollow()
    {
        lead = Lead.Army;
        followedSeconds = 0;
    }

    /// <summary>Returns the centre of the player's living units, or false if either army has none.</summary>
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

    void MeasureGround()
    {
        var ray = new Ray(Transform.Position, Transform.Forward);
        bool seesGround = Physics.Cast(ray, out var hit, MaxGroundDistance, LayerUtils.LAYER_MASK_BATTLE_AREA);
        offsetFromGround = seesGround ? Transform.Position - hit.Point : GameConfig.MAIN_CAMERA_DEFAULT_POS;
    }

    /// <summary>Makes the camera follow the player's army, with one step of a critically damped spring that starts at rest.</summary>
    void FollowArmy()
    {
        followedSeconds += Clock.Delta;
        if (!GetPlayerArmyCenter(out var center)) return;

        var target = center with { Y = 0 } + offsetFromGround;
        float x = 2 * followSpeed * Clock.Delta;
        float decay = 1 + x + .48f * x * x + .235f * x * x * x; // Approximates e^x.
        Transform.Position = target + (Transform.Position - target) * (1 + x) / decay;
    }

    void FrameFight()
    {
        if (SceneObject.Find<Camera>() is not { Enabled: true } camera) return;
        if (FightFraming.CameraPositionFor(camera, menuHeight) is not { } place) return;

        Transform.Position = Vector3.Lerp(place, Transform.Position, MathF.Exp(-FramingRate * Clock.Delta));
        panOrigin = Transform.LocalPosition;
    }

    /// <summary>
    /// Moves the camera by the distance that was dragged. If this would take it across the border, it doesn't move at all.
    /// </summary>
    void Pan(Vector2 pixels)
    {
        lead = Lead.Player;
        var yaw = Quaternion.FromEuler(new(0, GameConfig.MAIN_CAMERA_DEFAULT_EULER.Y, 0));
        var offset = Vector3.Transform(Transform.LocalPosition - panOrigin, Quaternion.Conjugate(yaw));
        offset -= pixels.OnGround * dragSpeed * UnitsPerPixel;

        var border = GameConfig.BATTLE_CAMERA_DRAG_SCREEN_BORDER;
        bool isOutside = offset.X < border.X || offset.X > border.Z || offset.Z > border.Y || offset.Z < border.W;
        if (!limitDragScreenBorder || !isOutside)
            Transform.LocalPosition = panOrigin + Vector3.Transform(offset, yaw);
    }
}
