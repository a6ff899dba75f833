using static Game.Effect.MountPoint;

namespace Game.Effect;

// The settings of an effect's template. Times are in seconds, lengths in world units, angles in degrees. The shipped effects only fly in a
// straight line or in a curve of fixed height, and don't use the settings of other flights.
public sealed partial class TSEffect1
{
    public enum FlyEnum { LINE, CURVE, FIXHEITHTCURVE, ANIMATIONCURVE, BEZIER, EJECTION, Beam, CIRCLE, FIXEDLINE }

    /// <summary>MODEL_SCALE and SKILL_PROP_SCALE do the same: they enable scaling.</summary>
    public enum EffectScaleTypeEnum { NONE, MODEL_SCALE, SKILL_PROP_SCALE }

    // Parts that are switched on and off with the effect
    public Animator[] anim_arr = [];
    public Animation[] animation_arr = [];
    public Renderer[] ren_arr = [];
    public ParticleSystem[] particle_arr = [], particle_trails_arr = [];
    public TrailRenderer[] trail_arr = [];

    /// <summary>Parts that are hidden on impact, while the rest fades out.</summary>
    public List<SceneObject> ImmediateDestoryObjects = [];
    public EffectScaleTypeEnum scale_type;
    public List<Transform> scale_tran_list = [];

    /// <summary>Id of the sound; none if below 1.</summary>
    public int SoundID;

    /// <summary>Id of the follow-up effect, shown where the flight ends; none if below 1.</summary>
    public int RelationEffectId;

    // Lifetime
    public bool IsAutoDestory;
    public float AutoDestoryTime;

    /// <summary>Duration of the fade-out, after a hit or at the end of the lifetime.</summary>
    public float DelayDestoryTime;

    // Placement
    /// <summary>Whether the effect is put on its target instead of flying there.</summary>
    public bool IsOnTargetPos;

    /// <summary>Whether the effect moves with the object it is placed on.</summary>
    public bool IsFollow;
    public bool IgnoreRotation;
    public MountPointEnum startMountPoint, endMountPoint;

    // Flight
    public bool IsFly;
    public FlyEnum FlyType;

    /// <summary>Units per second; for a circle, radians per second.</summary>
    public float FlySpeed;

    /// <summary>Whether an effect from <see cref="EffectManager"/> keeps this speed instead of using that of its row.</summary>
    public bool IsUseLoaclFlySpeed;

    /// <summary>The distance from the target at which the flight ends.</summary>
    public float MaxCollideDis = .1f;

    /// <summary>Whether the flight ignores the target's capsule. An effect on a fixed line then hits nothing.</summary>
    public bool ignoreColliderBox;

    /// <summary>Whether a fan or Bézier curve only ends when it touches a capsule, or by range or time, not near its target.</summary>
    public bool IsOnlyCheckDis;

    /// <summary>Makes the effect fly back to its source after a hit.</summary>
    public bool IsRebound;

    /// <summary>The moving parts; empty if the whole effect moves. For hops, the targets.</summary>
    public List<MoveTranInfo> MTList = [];

    /// <summary>For a curve, the pitch at the start; for a fan, the angle between its parts.</summary>
    public float StartAngle = 10;

    /// <summary>The steepest pitch of a curve.</summary>
    public float LimitAngleClamp = 10;

    /// <summary>The maximum range of a fan or a fixed line.</summary>
    public float LimitDis = 20;
    public float FixHeightCurve_Height = 5;

    /// <summary>The height along the way (0 to 1), as a multiple of <see cref="maxCurveHeight"/>.</summary>
    public Curve? animationCurve;
    public float maxCurveHeight = 5;

    /// <summary>Bézier flights shorter than this are straight.</summary>
    public float BezierMinDis = 4;

    /// <summary>The distance that the control points are designed for. They scale with the actual distance, unless this is 0.</summary>
    public float BezierStandardDistance;
    public List<PointRangeInfo> PointsList = [];

    public List<SceneObject> GoBeamLineRendererTemplate = [];
    public SceneObject? BeamStartTemplate, BeamEndTemplate;

    /// <summary>Scroll speed of a beam's texture, in repeats per second.</summary>
    public float fBeamTextureScrollSpeed = 1;

    /// <summary>Length of one repeat of a beam's texture.</summary>
    public float fBeamTextureLengthScale = 3;

    public float CircleRadius = 5;

    /// <summary>Scale of an effect that circles its source.</summary>
    public float CircleScale = 1;

    /// <summary>How much the scale grows when the effect absorbs an earlier one of the same name.</summary>
    public float CircleOverlayScale = .5f;
    public float MaxCircleScale = 3;

    /// <summary>How far an orbit bobs up and down.</summary>
    public float CircleOffset = 1;

    /// <summary>Speed of the bobbing, in units per second.</summary>
    public float CircleOffsetSpeed = 1;

    /// <summary>A part that moves or, for hops, a target.</summary>
    public sealed class MoveTranInfo
    {
        public Transform? tran;

        /// <summary>Control points of a Bézier flight, relative to the start. The z axis points to the target.</summary>
        public List<Vector3> points = [];
    }

    /// <summary>The range of a random control point. If the flight has a target object, z is a fraction of the way.</summary>
    public sealed class PointRangeInfo
    {
        public Vector3 min, max;
    }
}

/// <summary>
/// Random offset for the start of straight flights, within a rectangle perpendicular to the effect's z axis. The one for the end is unused.
/// </summary>
public sealed class TSEffectBirthAndTargetPointRandomOffset
{
    public Rect birthOffsetRect, targetOffsetRect;

    public Vector3 GetBirthOffsetPos(Quaternion rotation) => Scatter(birthOffsetRect, rotation);
    public Vector3 GetTargetOffsetPos(Quaternion rotation) => Scatter(targetOffsetRect, rotation);

    static Vector3 Scatter(Rect rect, Quaternion rotation)
    {
        if (rect == default) return default;

        var place = new Vector3(Dice.Between(rect.Min.X, rect.Max.X), Dice.Between(rect.Min.Y, rect.Max.Y), 0);
        return Vector3.Transform(place, rotation);
    }
}
