using static Game.Effect.MountPoint;

namespace Game.Effect;

// What an effect's template can say. Times are seconds, lengths world units, angles degrees.
public sealed partial class TSEffect1
{
    public enum FlyEnum { LINE, CURVE, FIXHEITHTCURVE, ANIMATIONCURVE, BEZIER, EJECTION, Beam, CIRCLE, FIXEDLINE }

    /// <summary>Both kinds switch scaling on.</summary>
    public enum EffectScaleTypeEnum { NONE, MODEL_SCALE, SKILL_PROP_SCALE }

    // The parts that are switched with the effect
    public Animator[] anim_arr = [];
    public Animation[] animation_arr = [];
    public Renderer[] ren_arr = [];
    public ParticleSystem[] particle_arr = [], particle_trails_arr = [];
    public TrailRenderer[] trail_arr = [];

    /// <summary>The parts that are hidden at the hit, while the rest fades.</summary>
    public List<SceneObject> ImmediateDestoryObjects = [];
    public EffectScaleTypeEnum scale_type;
    public List<Transform> scale_tran_list = [];

    /// <summary>The sound's id; below 1 for none.</summary>
    public int SoundID;

    /// <summary>The id of the effect that follows where the flight ends; below 1: none.</summary>
    public int RelationEffectId;

    // Its life
    public bool IsAutoDestory;
    public float AutoDestoryTime;

    /// <summary>How long it fades, after the hit or after its time.</summary>
    public float DelayDestoryTime;

    // Its place
    /// <summary>Whether the effect is put on its target instead of flying there.</summary>
    public bool IsOnTargetPos;

    /// <summary>Whether the effect moves with what it is put on.</summary>
    public bool IsFollow;
    public bool IgnoreRotation;
    public MountPointEnum startMountPoint, endMountPoint;

    // Its flight
    public bool IsFly;
    public FlyEnum FlyType;

    /// <summary>Units a second; radians a second for a circle.</summary>
    public float FlySpeed;

    /// <summary>Whether the effect keeps this speed in the merge field, whatever its row says.</summary>
    public bool IsUseLoaclFlySpeed;

    /// <summary>The distance from the target at which the flight ends.</summary>
    public float MaxCollideDis = .1f;

    /// <summary>Whether the flight goes on when it touches the target's capsule. A fixed line then hits nobody.</summary>
    public bool ignoreColliderBox;

    /// <summary>Whether a fan or a Bézier flight passes the target, and ends only by range or time.</summary>
    public bool IsOnlyCheckDis;

    /// <summary>Lets it fly back to its source after the hit.</summary>
    public bool IsRebound;

    /// <summary>The parts that move, if not the whole effect. For hops: the targets.</summary>
    public List<MoveTranInfo> MTList = [];

    /// <summary>For a curve the pitch at which it starts, for a fan the step between its parts.</summary>
    public float StartAngle = 10;

    /// <summary>The steepest pitch of a curve.</summary>
    public float LimitAngleClamp = 10;

    /// <summary>The range of a fan and of a fixed line.</summary>
    public float LimitDis = 20;
    public float FixHeightCurve_Height = 5;

    /// <summary>The height along the way, from 0 to 1, in multiples of <see cref="maxCurveHeight"/>.</summary>
    public Curve? animationCurve;
    public float maxCurveHeight = 5;

    /// <summary>A shorter Bézier flight goes straight.</summary>
    public float BezierMinDis = 4;

    /// <summary>The distance for which the control points were drawn; they grow with the real one. 0: they don't.</summary>
    public float BezierStandardDistance;
    public List<PointRangeInfo> PointsList = [];

    public List<SceneObject> GoBeamLineRendererTemplate = [];
    public SceneObject? BeamStartTemplate, BeamEndTemplate;

    /// <summary>How many repeats of a beam's texture pass in a second.</summary>
    public float fBeamTextureScrollSpeed = 1;

    /// <summary>The length of one repeat.</summary>
    public float fBeamTextureLengthScale = 3;

    public float CircleRadius = 5;

    /// <summary>The size of an effect that circles its source.</summary>
    public float CircleScale = 1;

    /// <summary>How much it grows by swallowing an earlier one of the same name.</summary>
    public float CircleOverlayScale = .5f;
    public float MaxCircleScale = 3;

    /// <summary>How far an orbit bobs up and down.</summary>
    public float CircleOffset = 1;

    /// <summary>How fast it bobs, in units a second.</summary>
    public float CircleOffsetSpeed = 1;

    /// <summary>A part that moves.</summary>
    public sealed class MoveTranInfo
    {
        public Transform? tran;

        /// <summary>The control points of a Bézier flight, seen from the start with z towards the target.</summary>
        public List<Vector3> points = [];
    }

    /// <summary>Where a random control point may lie. z is a share of the way if there is a target object.</summary>
    public sealed class PointRangeInfo
    {
        public Vector3 min, max;
    }
}

/// <summary>Scatters the ends of straight flights over rectangles across their direction.</summary>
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
