namespace Skeln.Act;

/// <summary>
/// An act that shows an effect. When the act ends, the effect returns to its pool, or plays its end animation and is destroyed.
/// </summary>
/// <param name="templateName">Name of the property with the template.</param>
/// <param name="timeName">Name of the property with the duration in seconds.</param>
public abstract class EffectAct(ActSet set, PropertiesParameter para, string templateName = "template", string timeName = "time")
    : Act(set, para)
{
    /// <summary>In seconds. Shorter flights and lines aren't shown.</summary>
    protected const float MinSeconds = .01f;

    const float EndFade = .05f;

    readonly string template = para.GetProperty(templateName, "");

    /// <summary>Whether the effect's animator plays the state "End" before the effect disappears.</summary>
    readonly bool hasEndAnimation = para.GetProperty("has_end_ani", false);

    /// <summary>The template's rotation and scale, which are restored when the effect returns to its pool.</summary>
    (Quaternion Rotation, Vector3 Scale) original;

    protected float Time { get; } = para.GetProperty(timeName, 1f);

    protected Vector3 Scale { get; } = para.GetProperty("scale", Vector3.One);

    protected SceneObject? Effect { get; private set; }

    /// <summary>In seconds.</summary>
    protected float LiveTime { get; private set; }

    /// <summary>Maximum duration of the end animation, in seconds.</summary>
    protected virtual float EndSeconds => 5;

    public override bool Start()
    {
        Effect = Load();
        if (Effect == null || !Place(Effect)) return false;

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
        var shown = Effect.Alive?.Active == true ? Effect : null;
        if (hasEndAnimation && shown.Alive?.FindBelow<Animator>() is { } animator)
        {
            animator.CrossFade("End", EndFade, animator.LayerCount - 1);
            ResourceMgr.Unload(shown, EndSeconds);
        }
        else
        {
            if (shown != null) LeaveRemains(shown);
            ReturnToPool();
        }

        Effect = null;
    }

    protected virtual SceneObject? Load()
    {
        if (LoadHidden(template).Alive is not { } effect) return null;

        original = (effect.Transform.LocalRotation, effect.Transform.LocalScale);
        effect.Transform.ResetLocal();
        return effect;
    }

    /// <summary>Places the effect at its starting point. Returns false if it can't be shown, such as without its actor.</summary>
    protected abstract bool Place(SceneObject effect);

    protected virtual void Move(SceneObject effect) { }

    /// <summary>Shows remains of the effect for a while. Only called if there is no end animation.</summary>
    protected virtual void LeaveRemains(SceneObject effect) { }

    /// <summary>Loads an effect without showing it. Clears trails from its previous use.</summary>
    protected static SceneObject? LoadHidden(string template)
    {
        if (ResourceMgr.LoadSceneObject(template).Alive is not { } effect) return null;

        // Effects made for the UI are on a layer that the map's camera doesn't render.
        if (effect.Layer != 0) Map.Utils.SetLayerRecursively(effect, 0);
        effect.SetParent(EffectMgr.EffectRoot, keepPlace: false);
        effect.Active = false;
        foreach (var trail in effect.AllBelow<TrailRenderer>(inactive: true)) trail.Clear();
        return effect;
    }

    void ReturnToPool()
    {
        ResourceMgr.UnloadToPool(template, Effect);
        if (Effect.Alive is not { } pooled) return;

        pooled.Transform.LocalRotation = original.Rotation;
        pooled.Transform.LocalScale = original.Scale;
    }
}

/// <summary>A line between two actors that follows both of them.</summary>
public sealed class ActLinkEffect(ActSet set, PropertiesParameter para) : EffectAct(set, para)
{
    readonly EffectAnchor start = new(
        para.GetProperty("start_actor", ""), para.GetProperty("start_bone", ""), default, para.GetProperty("offset_pos", Vector3.Zero));
    readonly EffectAnchor target = new(
        para.GetProperty("target_actor", ""), para.GetProperty("target_bone", ""), default, para.GetProperty("offset_pos", Vector3.Zero));
    readonly float width = para.GetProperty("width", 1f);
    readonly bool isEnabled = para.GetProperty("enable", true);

    LineRenderer line = null!;

    public override bool Start() => isEnabled && Time >= MinSeconds && base.Start();

    protected override bool Place(SceneObject effect)
    {
        if (effect.FindBelow<LineRenderer>(inactive: true) is not { } found) return false;

        line = found;
        line.Width = width;
        return Draw();
    }

    /// <summary>Redraws the line between its ends. If one of them is gone, the line remains where it was.</summary>
    protected override void Move(SceneObject effect) => Draw();

    bool Draw()
    {
        if (start.Find() is not { } from || target.Find() is not { } to) return false;

        line.Points = [from.Position, to.Position];
        return true;
    }
}

/// <summary>A lightning bolt between two actors.</summary>
public sealed class ActLightningChain(ActSet set, PropertiesParameter para) : EffectAct(set, para, "asset_path", "live_time")
{
    readonly EffectAnchor start = new(
        para.GetProperty("start_actor", ""), para.GetProperty("start_bone", ""), default, para.GetProperty("start_offset", Vector3.Zero));
    readonly EffectAnchor target = new(
        para.GetProperty("target_actor", ""), para.GetProperty("target_bone", ""), default,
        para.GetProperty("target_offset", Vector3.Zero));
    readonly float displacement = para.GetProperty("displacement", 15f);
    readonly float detail = para.GetProperty("detail", 1f);

    protected override bool Place(SceneObject effect)
    {
        if (effect.Find<LightningChain>() is not { } chain) return false;
        if (start.Find() is not { Actor: not null } from || target.Find() is not { Actor: not null } to) return false;

        chain.start = from.Node;
        chain.startOffset = start.Offset;
        chain.target = to.Node;
        chain.targetOffset = target.Offset;
        chain.displacement = displacement;
        chain.detail = detail;
        return true;
    }
}
