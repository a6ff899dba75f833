/*
 * Moves, turns, scales or skews an object, makes it follow or imitate another, or changes the game
 * speed. Apart from BezirAction, whose start is given, the timed actions read their start value
 * once in Begin; the base class then calls Apply with the eased progress, and Apply interpolates
 * from that start. FollowAction and ImitateAction have no duration: they override Advance and read
 * the other object anew at each update. Position, rotation and scale share TransformAction and
 * TransformSet, which reach the property through the TransformPart they are given.
 */
namespace Skeln;

/// <summary>A property of an object that an action can change: its position, rotation or scale.</summary>
public sealed record TransformPart(Func<SceneObject, Vector3> Read, Action<SceneObject, Vector3> Write, bool NeedsRect = true)
{
    /// <summary>The anchored position.</summary>
    public static readonly TransformPart Place =
        new(obj => new(obj.RectTransform.AnchoredPosition, 0), (obj, place) => obj.RectTransform.AnchoredPosition = place.XY);

    /// <summary>
    /// NeedsRect keeps its default of true, so a rotation action on a target that isn't a rectangle
    /// ends with a warning and turns nothing.
    /// </summary>
    public static readonly TransformPart Turn = new(obj => obj.Transform.LocalEuler, (obj, turn) => obj.Transform.LocalEuler = turn);

    public static readonly TransformPart Size =
        new(obj => obj.Transform.LocalScale, (obj, size) => obj.Transform.LocalScale = size, NeedsRect: false);
}

/// <summary>
/// Moves a property from its initial value to <paramref name="goal"/> or, if <paramref name="adds"/> is set, by that much.
/// </summary>
public abstract class TransformAction(TransformPart part, Vector3 goal, float time, bool adds = false) : UICostantAction(time)
{
    Vector3 origin;

    /// <summary>
    /// Computes each state from the origin, so rounding errors don't add up and changes made to the
    /// property by others meanwhile are overwritten. With origin 100, goal 50 and progress 0.5,
    /// this writes 125 if adds is set and 75 otherwise.
    /// </summary>
    public override void Apply(float progress) =>
        part.Write(mObj, adds ? origin + goal * progress : Vector3.Lerp(origin, goal, progress));

    protected override void Begin()
    {
        // If the target isn't a rectangle, RequireRect has already stopped the action, so Update
        // doesn't get to Apply and the unset origin isn't used.
        if (!part.NeedsRect || RequireRect()) origin = part.Read(mObj);
    }
}

public abstract class TransformSet(TransformPart part, Vector3 value) : UIAction
{
    protected override void Begin()
    {
        if (!part.NeedsRect || RequireRect()) part.Write(mObj, value);
        Stop();
    }
}

public sealed class MoveTo(Vector3 desPos, float time) : TransformAction(TransformPart.Place, desPos, time)
{
    public MoveTo(Vector2 desPos, float time) : this(new Vector3(desPos, 0), time) { }
}

public sealed class MoveBy(Vector2 movePos, float time) : TransformAction(TransformPart.Place, new(movePos, 0), time, adds: true);

public sealed class PositionSet(Vector3 pos) : TransformSet(TransformPart.Place, pos)
{
    public PositionSet(Vector2 pos) : this(new Vector3(pos, 0)) { }
}

public sealed class ScaleTo(Vector3 scale, float time) : TransformAction(TransformPart.Size, scale, time);

/// <summary>Adds to the scale instead of multiplying it.</summary>
public sealed class ScaleBy(Vector3 scale, float time) : TransformAction(TransformPart.Size, scale, time, adds: true);

public sealed class ScaleSet(Vector3 scale) : TransformSet(TransformPart.Size, scale);

/// <summary>Rotates each angle directly instead of taking the shortest way: from 350 to 10 degrees, it passes through 180.</summary>
public sealed class RotateTo(Vector3 rotate, float time) : TransformAction(TransformPart.Turn, rotate, time);

/// <summary>
/// Adds the angles to those read at the start, axis by axis, so 360 degrees make a full turn
/// instead of none.
/// </summary>
public sealed class RotateBy(Vector3 rotate, float time) : TransformAction(TransformPart.Turn, rotate, time, adds: true);

public sealed class RotateSet(Vector3 rotate) : TransformSet(TransformPart.Turn, rotate);

/// <summary>Moves along a straight line, or a curve with one or two control points.</summary>
public sealed class BezirAction : UICostantAction
{
    /// <summary>
    /// Maps the progress to a point. The start is fixed by the constructor, so the object jumps
    /// there at the first Apply, wherever it was before.
    /// </summary>
    readonly Func<float, Vector3> curve;
    readonly bool isWorldPos;

    public BezirAction(Vector3 startPos, Vector3 targetPos, float time, bool isWorldPos = false)
        : this(t => Bezier.BezierCurve(startPos, targetPos, t), time, isWorldPos) { }

    /// <summary>
    /// The control point is the third parameter here, but BezierCurve takes the points in the order
    /// of the path, with the target last.
    /// </summary>
    public BezirAction(Vector3 startPos, Vector3 targetPos, Vector3 conPos, float time, bool isWorldPos = false)
        : this(t => Bezier.BezierCurve(startPos, conPos, targetPos, t), time, isWorldPos) { }

    public BezirAction(Vector3 startPos, Vector3 targetPos, Vector3 conPos, Vector3 conPos2, float time, bool isWorldPos = false)
        : this(t => Bezier.BezierCurve(startPos, conPos, conPos2, targetPos, t), time, isWorldPos) { }

    BezirAction(Func<float, Vector3> curve, float time, bool isWorldPos) : base(time)
    {
        this.curve = curve;
        this.isWorldPos = isWorldPos;
    }

    public override void Apply(float progress)
    {
        if (isWorldPos)
            mObj.Transform.Position = curve(progress);
        else
            mObj.RectTransform.AnchoredPosition = curve(progress).XY;
    }
}

/// <summary>Follows another object by a number of screen pixels per update until it has reached it.</summary>
public sealed class FollowAction(SceneObject? target, float speed) : UIAction
{
    protected override void Begin()
    {
        if (target == null) Stop();
    }

    protected override void Advance(float deltaTime)
    {
        var camera = UIMgr.UICamera;
        if (target == null || camera == null)
        {
            Stop();
            return;
        }

        var own = camera.WorldToScreen(mObj.Transform.Position);
        var delta = (camera.WorldToScreen(target.Transform.Position) - own).XY;
        // Checking for arrival first shortens the last step so that it ends on the target: with
        // speed 10 and a distance of 25 to a resting target, the steps are 10, 10 and 5. A
        // distance of zero counts as arrived too, so no direction is needed for it.
        bool arrives = delta.Length() <= speed;
        var step = arrives ? delta : delta.Unit * speed;
        // The step has no Z, so the object's own screen depth goes into the conversion back
        // unchanged.
        mObj.Transform.Position = camera.ScreenToWorld(own + new Vector3(step, 0));
        if (arrives) Stop();
    }
}

/// <summary>Repeats every change of another object's position, rotation and scale until that object is destroyed.</summary>
public sealed class ImitateAction(SceneObject? target) : UIAction
{
    /// <summary>
    /// The other object's state at the previous update. Only the difference is added, so the two
    /// keep their distance: if the other moves from 10 to 15, an object at 100 goes to 105.
    /// </summary>
    Vector3 lastRotation, lastPosition, lastScale;

    protected override void Begin()
    {
        if (target == null)
            Stop();
        else
            CaptureState(target.Transform);
    }

    protected override void Advance(float deltaTime)
    {
        if (target == null)
        {
            Stop();
            return;
        }

        Transform own = mObj.Transform, other = target.Transform;
        own.LocalEuler += other.LocalEuler - lastRotation;
        own.LocalPosition += other.LocalPosition - lastPosition;
        own.LocalScale += other.LocalScale - lastScale;
        // Has to come after the changes are applied, or the differences would be zero; without it,
        // the same change would be added again at each update.
        CaptureState(other);
    }

    void CaptureState(Transform other)
    {
        lastRotation = other.LocalEuler;
        lastPosition = other.LocalPosition;
        lastScale = other.LocalScale;
    }
}

/// <summary>Changes the speed of the whole game. To reach 0, it has to run on real time itself.</summary>
public sealed class TimeScaleTo(float scale, float time) : UICostantAction(time)
{
    float originScale;

    public override void Apply(float progress) => Clock.Scale = float.Lerp(originScale, scale, progress);

    protected override void Begin() => originScale = Clock.Scale;
}

/// <summary>Moves the corners of a <see cref="UISkewImage"/>.</summary>
public sealed class SkewTo(Vector3 leftTop, Vector3 rightTop, Vector3 leftBottom, Vector3 rightBottom, float time) : UICostantAction(time)
{
    UISkewImage? image;
    Vector3 leftTopStart, rightTopStart, leftBottomStart, rightBottomStart;

    public override void Apply(float progress)
    {
        if (image == null) return;

        image.OffsetLeftButtom = Vector3.Lerp(leftBottomStart, leftBottom, progress);
        image.OffsetRightButtom = Vector3.Lerp(rightBottomStart, rightBottom, progress);
        image.OffsetLeftTop = Vector3.Lerp(leftTopStart, leftTop, progress);
        image.OffsetRightTop = Vector3.Lerp(rightTopStart, rightTop, progress);
    }

    protected override void Begin()
    {
        image = mObj.Find<UISkewImage>();
        if (image == null)
        {
            WarnOfMissing(nameof(UISkewImage));
            // Stop only sets a flag, so the return is needed to keep the missing image from being
            // read below.
            Stop();
            return;
        }

        leftTopStart = image.OffsetLeftTop;
        rightTopStart = image.OffsetRightTop;
        leftBottomStart = image.OffsetLeftButtom;
        rightBottomStart = image.OffsetRightButtom;
    }
}
