namespace Skeln.Act;

/// <summary>
/// Moves an effect or an object of the scene along a track. An object of the scene remains at the target. Both ends of the track are fixed
/// when the act starts.
/// </summary>
public sealed class ActTrackEffect(ActSet set, PropertiesParameter para) : EffectAct(set, para)
{
    /// <summary>How far ahead to look along the track for the initial direction, as a fraction of the flight's duration.</summary>
    const float FirstStep = .05f;

    readonly EffectAnchor start = new(
        para.GetProperty("start_actor_id", ""), para.GetProperty("start_bone", ""),
        para.GetProperty("start_pos", Vector3.Zero), para.GetProperty("start_offset_pos", Vector3.Zero));
    readonly EffectAnchor target = new(
        para.GetProperty("target_actor", ""), para.GetProperty("target_bone", ""),
        para.GetProperty("target_pos", Vector3.Zero), para.GetProperty("target_offset_pos", Vector3.Zero));

    readonly TrackDirectionType direction = para.GetProperty("direction_type", TrackDirectionType.Tangent);

    readonly string trackId = para.GetProperty("track_id", "");

    /// <summary>If no track is given, one of these is chosen at random.</summary>
    readonly string[] trackIds = para.GetProperty("track_ids", (string[])["StraightLine"]);

    /// <summary>Whether to vary the track randomly.</summary>
    readonly bool isVaried = para.GetProperty("track_random_offset", false);

    readonly bool isOnGround = para.GetProperty("is_on_ground", false);

    readonly string refTemplate = para.GetProperty("ref_template", "");

    TrackInfo track = null!;
    Vector3 from, to;

    protected override float EndSeconds => 3;

    /// <summary>Whether to move an existing object of the scene from its current position, instead of an effect.</summary>
    bool IsSceneObject => refTemplate != "";

    public override void End()
    {
        if (!IsSceneObject) base.End();
    }

    protected override SceneObject? Load() => IsSceneObject ? Scenes.Find(refTemplate) : base.Load();

    protected override bool Place(SceneObject effect)
    {
        if (Time < MinSeconds) return false;

        var startPosition = IsSceneObject ? effect.Transform.Position : start.Find()?.Position;
        if (startPosition == null || target.Find() is not { } targetTransform) return false;

        string name = trackId != "" ? trackId : trackIds[Random.Shared.Next(trackIds.Length)];
        if (TrackMgr.GetTrack(name) is not { } found) return false;

        track = isVaried ? found.GetRandomTrack() : found;
        from = isOnGround ? startPosition.Value with { Y = 0 } : startPosition.Value;
        to = targetTransform.Position;
        effect.Transform.Position = from;

        // TrackDirectionType.Fixed keeps this direction for the whole flight.
        effect.Transform.LookAt(direction == TrackDirectionType.Tangent ? PositionAt(FirstStep) : to);
        return true;
    }

    protected override void Move(SceneObject effect)
    {
        var next = LiveTime < Time ? PositionAt(LiveTime / Time) : to;
        if (direction != TrackDirectionType.Fixed)
            effect.Transform.LookAt(direction == TrackDirectionType.Target ? to : next);
        effect.Transform.Position = next;
    }

    Vector3 PositionAt(float share)
    {
        var place = track.Evaluate(share, from, to);
        return isOnGround ? place with { Y = 0 } : place;
    }
}
