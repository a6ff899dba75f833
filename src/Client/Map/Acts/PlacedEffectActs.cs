namespace Skeln.Act;

/// <summary>An effect shown for a while at an actor, at a part of an actor, or at a fixed position.</summary>
/// <param name="actorName">Takes precedence over the property "target_actor". Ignored if "".</param>
public abstract class PlacedEffectAct(ActSet set, PropertiesParameter para, string actorName = "") : EffectAct(set, para)
{
    const float RemainsSeconds = 5;

    readonly bool isEnabled = para.GetProperty("is_enable", true);
    readonly EffectAnchor end = new(
        actorName != "" ? actorName : para.GetProperty("target_actor", ""), para.GetProperty("bone", ""),
        para.GetProperty("target_pos", Vector3.Zero), para.GetProperty("offset_pos", Vector3.Zero));

    /// <summary>Whether the offset is random, with the given one as its maximum.</summary>
    readonly bool isRandomOffset = para.GetProperty("is_random_offset_pos", false);

    /// <summary>Rotation around the effect's own vertical axis, in degrees.</summary>
    readonly float turn = para.GetProperty("offset_degree", 0f);

    /// <summary>Whether the effect starts upright at the bone and then moves with the actor.</summary>
    readonly bool isChild = para.GetProperty("is_child", false);

    /// <summary>Whether the effect replaces the bone. It is only shown if the bone is hidden when the act starts.</summary>
    readonly bool replacesBone = para.GetProperty("bind_bone", false);

    /// <summary>Whether the effect becomes a child of the bone, and so inherits its movement, rotation and scale.</summary>
    protected bool IsAttached { get; } = para.GetProperty("is_attach", false);

    protected bool IsOnGround { get; } = para.GetProperty("is_on_ground", false);

    /// <summary>The part of the actor where the effect is shown, or the whole model. Null for a fixed position.</summary>
    protected SceneObject? Bone { get; private set; }

    /// <summary>Offset from the bone or the fixed position.</summary>
    protected Vector3 Shift { get; private set; }

    public override bool Start() => isEnabled && (!replacesBone || IsBoneHidden()) && base.Start();

    protected override bool Place(SceneObject effect)
    {
        Shift = isRandomOffset ? TrackInfo.RandomWithin(end.Offset) : end.Offset;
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

    /// <summary>Shows the remains of the effect for several seconds.</summary>
    protected static void ShowRemains(string template, Vector3 place, Quaternion rotation)
    {
        if (LoadHidden(template).Alive is not { } rest) return;

        rest.Transform.Position = place;
        rest.Transform.Rotation = rotation;
        rest.Active = true;
        ResourceMgr.Unload(rest, RemainsSeconds);
    }

    bool IsBoneHidden() => FindActor(end.ActorName)?.FindInModel(end.Bone).Alive is { Active: false };
}

/// <summary>An effect that can leave remains at its last position.</summary>
public sealed class ActEffect(ActSet set, PropertiesParameter para) : PlacedEffectAct(set, para)
{
    readonly string fadeAway = para.GetProperty("fade_away", "");

    protected override bool Place(SceneObject effect)
    {
        if (!base.Place(effect)) return false;

        Move(effect);
        return true;
    }

    /// <summary>Keeps an attached effect aligned with its bone.</summary>
    protected override void Move(SceneObject effect)
    {
        if (!IsAttached) return;

        effect.Transform.LocalPosition = Shift;
        effect.Transform.LocalRotation = Quaternion.Identity;
    }

    protected override void LeaveRemains(SceneObject effect) => ShowRemains(fadeAway, effect.Transform.Position, effect.Transform.Rotation);
}

/// <summary>An effect on an area, which can be followed by another one at its starting point.</summary>
public sealed class ActAreaEffect(ActSet set, PropertiesParameter para) : PlacedEffectAct(set, para, para.GetProperty("actor", ""))
{
    readonly string endEffect = para.GetProperty("end_effect", "");

    readonly bool isAtCenter = para.GetProperty("is_abs_pos", false);
    readonly Vector3 center = para.GetProperty("center_pos", Vector3.Zero);

    /// <summary>Whether the effect starts with the bone's rotation.</summary>
    readonly bool isTurnedWithBone = para.GetProperty("is_attach_degree", false);

    /// <summary>Whether the effect follows the bone's position but stays upright.</summary>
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

    protected override void LeaveRemains(SceneObject effect) => ShowRemains(endEffect, start, Quaternion.Identity);
}
