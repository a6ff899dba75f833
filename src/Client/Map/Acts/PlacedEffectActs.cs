namespace Skeln.Act;

/// <summary>An effect that is shown for a while at an actor, at a part of one, or at a place of the world.</summary>
/// <param name="actorName">Comes before the actor that the entry names as its target.</param>
public abstract class PlacedEffectAct(ActSet set, PropertiesParameter para, string actorName = "") : EffectAct(set, para)
{
    const float RestSeconds = 5;

    readonly bool isEnabled = para.GetProperty("is_enable", true);
    readonly EffectEnd end = new(
        actorName != "" ? actorName : para.GetProperty("target_actor", ""), para.GetProperty("bone", ""),
        para.GetProperty("target_pos", Vector3.Zero), para.GetProperty("offset_pos", Vector3.Zero));

    /// <summary>Whether chance chooses how far away the effect is, up to the offset.</summary>
    readonly bool isRandomOffset = para.GetProperty("is_random_offset_pos", false);

    /// <summary>In degrees, about its own upright.</summary>
    readonly float turn = para.GetProperty("offset_degree", 0f);

    /// <summary>Whether the effect stands upright beside the bone, and from then on goes along with the actor.</summary>
    readonly bool isChild = para.GetProperty("is_child", false);

    /// <summary>Whether the effect takes the place of the bone: as long as that is shown itself, the effect isn't.</summary>
    readonly bool replacesBone = para.GetProperty("bind_bone", false);

    /// <summary>Whether the effect hangs on the bone, and leans and grows as that does.</summary>
    protected bool IsAttached { get; } = para.GetProperty("is_attach", false);

    protected bool IsOnGround { get; } = para.GetProperty("is_on_ground", false);

    /// <summary>The part of the actor at which it is. Null for a place of the world.</summary>
    protected SceneObject? Bone { get; private set; }

    /// <summary>How far the effect is from the bone, or from its place of the world.</summary>
    protected Vector3 Shift { get; private set; }

    public override bool Start() => isEnabled && (!replacesBone || IsBoneHidden()) && base.Start();

    protected override bool Place(SceneObject effect)
    {
        Shift = isRandomOffset ? TrackInfo.AnyWithin(end.Offset) : end.Offset;
        if ((end with { Offset = Shift }).Find() is not { } spot) return false;

        Bone = spot.Node;
        if (IsAttached && Bone == null) return false;

        if (IsAttached)
        {
            effect.SetParent(Bone, keepPlace: false);
            effect.Transform.LocalPosition = Shift;
        }
        else
        {
            effect.Transform.Position = IsOnGround ? spot.Position with { Y = 0 } : spot.Position;
        }

        if (isChild && spot.Actor is { } actor) effect.SetParent(actor.Model);

        effect.Transform.LocalRotation *= Quaternion.FromEuler(new(0, turn, 0));
        return true;
    }

    /// <summary>Shows for some seconds what the effect leaves behind.</summary>
    protected static void ShowRest(string template, Vector3 place, Quaternion rotation)
    {
        if (LoadHidden(template).Alive is not { } rest) return;

        rest.Transform.Position = place;
        rest.Transform.Rotation = rotation;
        rest.Active = true;
        ResourceMgr.Unload(rest, RestSeconds);
    }

    bool IsBoneHidden() => ActorNamed(end.ActorName)?.FindInModel(end.Bone).Alive is { Active: false };
}

/// <summary>An effect that may fade away where it was last.</summary>
public sealed class ActEffect(ActSet set, PropertiesParameter para) : PlacedEffectAct(set, para)
{
    readonly string fadeAway = para.GetProperty("fade_away", "");

    protected override bool Place(SceneObject effect)
    {
        if (!base.Place(effect)) return false;

        Move(effect);
        return true;
    }

    /// <summary>What hangs on a bone leans only as that does, whatever else would turn it.</summary>
    protected override void Move(SceneObject effect)
    {
        if (!IsAttached) return;

        effect.Transform.LocalPosition = Shift;
        effect.Transform.LocalRotation = Quaternion.Identity;
    }

    protected override void LeaveRest(SceneObject effect) => ShowRest(fadeAway, effect.Transform.Position, effect.Transform.Rotation);
}

/// <summary>An effect on an area, which ends with another where it began. An event may say at whom it is.</summary>
public sealed class ActAreaEffect(ActSet set, PropertiesParameter para) : PlacedEffectAct(set, para, para.GetProperty("actor", ""))
{
    readonly string endEffect = para.GetProperty("end_effect", "");

    /// <summary>Whether the effect is at <see cref="center"/>, even if it belongs to an actor.</summary>
    readonly bool isAtCenter = para.GetProperty("is_abs_pos", false);
    readonly Vector3 center = para.GetProperty("center_pos", Vector3.Zero);

    /// <summary>Whether the effect is turned as the bone is at its start.</summary>
    readonly bool isTurnedWithBone = para.GetProperty("is_attach_degree", false);

    /// <summary>Whether the effect goes where the bone goes, but stays upright.</summary>
    readonly bool followsBone = para.GetProperty("is_only_attach_pos", false);

    Vector3 start;

    protected override bool Place(SceneObject effect)
    {
        if (!base.Place(effect)) return false;

        var transform = effect.Transform;
        if (isAtCenter) transform.Position = center;
        if (isTurnedWithBone && !IsAttached && Bone != null)
            transform.Rotation = Bone.Transform.Rotation * transform.Rotation;
        Move(effect);
        start = transform.Position;
        return true;
    }

    protected override void Move(SceneObject effect)
    {
        var transform = effect.Transform;
        if (followsBone && Bone.Alive is { } bone)
        {
            transform.Position = bone.Transform.Position;
            transform.Rotation = Quaternion.Identity;
        }

        if (IsOnGround) transform.Position = transform.Position with { Y = 0 };
    }

    protected override void LeaveRest(SceneObject effect) => ShowRest(endEffect, start, Quaternion.Identity);
}
