namespace Skeln.Act;

/// <summary>An act that shows an effect. The effect goes back to its pool when the act ends.</summary>
public abstract class EffectAct(ActSet set, PropertiesParameter para) : Act(set, para)
{
    readonly string template = para.GetProperty("template", "");

    protected float Time { get; } = para.GetProperty("time", 1f);

    protected Vector3 Scale { get; } = para.GetProperty("scale", Vector3.One);

    protected SceneObject? Effect { get; private set; }

    /// <summary>In seconds.</summary>
    protected float LiveTime { get; private set; }

    public override bool Start()
    {
        Effect = ResourceMgr.LoadSceneObject(template).Alive;
        if (Effect == null) return false;

        Effect.SetParent(EffectMgr.EffectRoot, keepPlace: false);
        Effect.Active = false;
        if (!Place(Effect)) return false;

        Effect.Transform.LocalScale = Scale;
        Effect.Active = true;
        return true;
    }

    public override bool Update(float deltaTime)
    {
        if (Effect == null) return true;

        LiveTime += deltaTime;
        Move(Effect);
        return LiveTime >= Time;
    }

    public override void End()
    {
        ResourceMgr.UnloadToPool(template, Effect);
        Effect = null;
    }

    /// <summary>Puts it where it begins. False when there is no such place.</summary>
    protected abstract bool Place(SceneObject effect);

    protected virtual void Move(SceneObject effect) { }

    /// <summary>Where one end of an effect is: at an actor, or at a place that the entry names. Null when the actor is missing.</summary>
    protected static Vector3? EndOf(string actorName, string bone, Vector3 place) =>
        actorName == "" ? place : ActorNamed(actorName) is { } actor ? NodeOf(actor, bone).Transform.Position : null;
}

/// <summary>An effect at an actor or a place, for a while.</summary>
public sealed class ActEffect(ActSet set, PropertiesParameter para) : EffectAct(set, para)
{
    const float FadeAwaySeconds = 5;

    readonly string targetActor = para.GetProperty("target_actor", "");
    readonly string bone = para.GetProperty("bone", "");
    readonly Vector3 place = para.GetProperty("target_pos", Vector3.Zero);
    readonly Vector3 offset = para.GetProperty("offset_pos", Vector3.Zero);

    /// <summary>The offset is only the farthest that chance may choose.</summary>
    readonly bool isRandomOffset = para.GetProperty("is_random_offset_pos", false);

    /// <summary>It goes along with the actor.</summary>
    readonly bool isAttached = para.GetProperty("is_attach", false);

    /// <summary>What is left where it ended.</summary>
    readonly string fadeAway = para.GetProperty("fade_away", "");

    public override void End()
    {
        if (fadeAway != "" && Effect != null && ResourceMgr.LoadSceneObject(fadeAway).Alive is { } rest)
        {
            rest.SetParent(EffectMgr.EffectRoot, keepPlace: false);
            rest.Transform.Position = Effect.Transform.Position;
            rest.Active = true;
            ResourceMgr.Unload(rest, FadeAwaySeconds);
        }
        base.End();
    }

    protected override bool Place(SceneObject effect)
    {
        if (EndOf(targetActor, bone, place) is not { } anchor) return false;

        var shift = isRandomOffset ? TrackInfo.AnyWithin(offset) : offset;
        effect.Transform.Position = anchor + shift;
        if (isAttached && ActorNamed(targetActor) is { } actor) effect.SetParent(NodeOf(actor, bone));
        return true;
    }
}

/// <summary>An effect that flies from one place to another along a track. Both ends stay where they were at its start.</summary>
public sealed class ActTrackEffect(ActSet set, PropertiesParameter para) : EffectAct(set, para)
{
    readonly string startActor = para.GetProperty("start_actor_id", ""), targetActor = para.GetProperty("target_actor", "");
    readonly string startBone = para.GetProperty("start_bone", ""), targetBone = para.GetProperty("target_bone", "");
    readonly Vector3 startOffset = para.GetProperty("start_offset_pos", Vector3.Zero),
        targetOffset = para.GetProperty("target_offset_pos", Vector3.Zero);
    readonly Vector3 startPlace = para.GetProperty("start_pos", Vector3.Zero), targetPlace = para.GetProperty("target_pos", Vector3.Zero);
    readonly TrackDirectionType direction = para.GetProperty("direction_type", TrackDirectionType.Tangent);

    /// <summary>One of them is chosen by chance.</summary>
    readonly string[] trackIds = para.GetProperty("track_ids", (string[])["StraightLine"]);

    TrackInfo track = null!;
    Vector3 from, to, bend;

    protected override bool Place(SceneObject effect)
    {
        if (EndOf(startActor, startBone, startPlace) is not { } start || EndOf(targetActor, targetBone, targetPlace) is not { } target)
            return false;
        if (TrackMgr.GetTrack(trackIds[Random.Shared.Next(trackIds.Length)]) is not { } found) return false;

        track = found;
        bend = track.RandomBend();
        from = start + startOffset;
        to = target + targetOffset;
        effect.Transform.Position = from;

        // Else it would point anywhere in the first frame.
        effect.Transform.LookAt(track.Evaluate(.05f, from, to, bend));
        foreach (var trail in effect.AllBelow<TrailRenderer>(inactive: true)) trail.Clear();
        return true;
    }

    protected override void Move(SceneObject effect)
    {
        var next = track.Evaluate(LiveTime / Time, from, to, bend);
        if (direction != TrackDirectionType.Fixed) effect.Transform.LookAt(direction == TrackDirectionType.Target ? to : next);
        effect.Transform.Position = next;
    }
}

/// <summary>A line between two actors that goes along with both.</summary>
public class ActLinkEffect(ActSet set, PropertiesParameter para) : EffectAct(set, para)
{
    readonly string startActor = para.GetProperty("start_actor", ""), targetActor = para.GetProperty("target_actor", "");
    readonly string startBone = para.GetProperty("start_bone", ""), targetBone = para.GetProperty("target_bone", "");
    readonly Vector3 lift = para.GetProperty("offset_pos", Vector3.Zero);

    LineRenderer line = null!;

    protected override bool Place(SceneObject effect)
    {
        line = effect.AllBelow<LineRenderer>(inactive: true)[0];
        return Draw();
    }

    /// <summary>It stays where it was when one of its ends is gone.</summary>
    protected override void Move(SceneObject effect) => Draw();

    /// <summary>The points between the ends, which are there already.</summary>
    protected virtual void Bend(List<Vector3> points) { }

    bool Draw()
    {
        if (EndOf(startActor, startBone, default) is not { } start || EndOf(targetActor, targetBone, default) is not { } target)
            return false;

        List<Vector3> points = [start + lift, target + lift];
        Bend(points);
        line.Points = [.. points];
        return true;
    }
}

/// <summary>A bolt between two actors that jumps with every frame.</summary>
public sealed class ActLightningChain(ActSet set, PropertiesParameter para) : ActLinkEffect(set, para)
{
    /// <summary>How far the middle may leave the line. Each half may do so by half of that, and so on down to the detail.</summary>
    readonly float displacement = para.GetProperty("displacement", 1f), detail = MathF.Max(.01f, para.GetProperty("detail", .1f));

    protected override void Bend(List<Vector3> points)
    {
        for (float reach = displacement; reach >= detail; reach /= 2)
            for (int i = points.Count - 1; i > 0; i--)
                points.Insert(i, (points[i - 1] + points[i]) / 2 + TrackInfo.AnyWithin(new(reach / 2)));
    }
}
