namespace Skeln.Act;

/// <summary>
/// Something that flies from one place to another along a track: an effect, or an object of the scene, which then stays where it arrives.
/// Both ends stay where they were at its start.
/// </summary>
public sealed class ActTrackEffect(ActSet set, PropertiesParameter para) : EffectAct(set, para)
{
    /// <summary>A look so far ahead along the track shows where it leads.</summary>
    const float FirstStep = .05f;

    readonly string startActor = para.GetProperty("start_actor_id", "");
    readonly string startBone = para.GetProperty("start_bone", "");
    readonly Vector3 startOffset = para.GetProperty("start_offset_pos", Vector3.Zero);
    readonly Vector3 startPlace = para.GetProperty("start_pos", Vector3.Zero);

    readonly string targetActor = para.GetProperty("target_actor", "");
    readonly string targetBone = para.GetProperty("target_bone", "");
    readonly Vector3 targetOffset = para.GetProperty("target_offset_pos", Vector3.Zero);
    readonly Vector3 targetPlace = para.GetProperty("target_pos", Vector3.Zero);

    readonly TrackDirectionType direction = para.GetProperty("direction_type", TrackDirectionType.Tangent);

    readonly string trackId = para.GetProperty("track_id", "");

    /// <summary>One of these is chosen by chance when no track is named.</summary>
    readonly string[] trackIds = para.GetProperty("track_ids", (string[])["StraightLine"]);

    /// <summary>The track is bent by chance, so that no two fly quite the same way.</summary>
    readonly bool isBent = para.GetProperty("track_random_offset", false);

    readonly bool isOnGround = para.GetProperty("is_on_ground", false);

    /// <summary>The name of an object of the scene that flies in place of an effect, from where it is.</summary>
    readonly string refTemplate = para.GetProperty("ref_template", "");

    TrackInfo track = null!;
    Vector3 from, to;

    protected override float EndSeconds => 3;

    public override void End()
    {
        if (refTemplate == "") base.End();
    }

    protected override SceneObject? Load() => refTemplate == "" ? base.Load() : Scenes.Find(refTemplate);

    protected override bool Place(SceneObject effect)
    {
        if (Time < Shortest) return false;

        var start = refTemplate == "" ? EndOf(startActor, startBone, startPlace, startOffset) : effect.Transform.Position;
        if (start == null || EndOf(targetActor, targetBone, targetPlace, targetOffset) is not { } target)
            return false;

        string name = trackId != "" ? trackId : trackIds[Random.Shared.Next(trackIds.Length)];
        if (TrackMgr.GetTrack(name) is not { } found) return false;

        track = isBent ? found.GetRandomTrack() : found;
        from = isOnGround ? start.Value with { Y = 0 } : start.Value;
        to = target;
        effect.Transform.Position = from;

        // Otherwise it would point anywhere in the first frame.
        effect.Transform.LookAt(direction == TrackDirectionType.Tangent ? PlaceAt(FirstStep) : to);
        return true;
    }

    protected override void Move(SceneObject effect)
    {
        var next = LiveTime < Time ? PlaceAt(LiveTime / Time) : to;
        if (direction != TrackDirectionType.Fixed)
            effect.Transform.LookAt(direction == TrackDirectionType.Target ? to : next);
        effect.Transform.Position = next;
    }

    Vector3 PlaceAt(float share)
    {
        var place = track.Evaluate(share, from, to);
        return isOnGround ? place with { Y = 0 } : place;
    }
}
