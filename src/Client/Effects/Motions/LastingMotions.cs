namespace Game.Effect;

/// <summary>A beam from the effect to its target. It lasts until the effect is hidden.</summary>
public sealed class TSEffectBeamMove(TSEffect1 effect) : TSEffectBaseMove(effect)
{
    public override void Clear()
    {
        base.Clear();
        Effect.EffectBeamControl.SetBeamActive(false);
    }

    protected override void Begin()
    {
        Step();
        Effect.EffectBeamControl.SetBeamActive(true);
    }

    protected override void Step()
    {
        var muzzle = MountPoint.Find(Effect.Src, Effect.startMountPoint).Alive?.Position ?? currPos;
        Mark(Effect.BeamStartTemplate, muzzle, facing: targetPos);
        Mark(Effect.BeamEndTemplate, targetPos, facing: currPos);

        foreach (var beam in Effect.GoBeamLineRendererTemplate)
        {
            if (beam.Alive?.Find<LineRenderer>() is not { } line) continue;

            line.Points = [currPos, targetPos];
            if (line.Material == null) continue;

            var material = line.OwnMaterial();
            material.TextureScale = new(Vector3.Distance(currPos, targetPos) / Effect.fBeamTextureLengthScale, 1);
            material.TextureOffset -= new Vector2(Clock.Delta * Effect.fBeamTextureScrollSpeed, 0);
        }
    }

    static void Mark(SceneObject? marker, Vector3 place, Vector3 facing)
    {
        marker.Alive?.Transform.Position = place;
        marker.Alive?.Transform.LookAt(facing);
    }
}

/// <summary>Circles its source, bobbing up and down, until the effect is hidden.</summary>
public sealed class TSEffectCircleMove(TSEffect1 effect) : TSEffectBaseMove(effect)
{
    /// <summary>How close the effect must get to its target height before it picks the next one.</summary>
    const float CloseEnough = .1f;

    readonly float ownScale = effect.CircleScale;
    float angle, height, targetHeight;

    protected override bool HasTarget => Effect.Src != null;

    /// <summary>Also resets the size that the effect gained by absorbing others.</summary>
    public override void Clear()
    {
        base.Clear();
        Effect.CircleScale = ownScale;
    }

    protected override void Begin()
    {
        foreach (var other in Effect.Src!.AllBelow<TSEffect1>(inactive: true))
        {
            if (other == Effect || other.SceneObject.Name != Effect.SceneObject.Name) continue;

            Effect.CircleScale = other.CircleScale + Effect.CircleOverlayScale;
            other.SceneObject.Destroy();
        }

        Effect.CircleScale = Math.Min(Effect.CircleScale, Effect.MaxCircleScale);
        angle = 0;
        height = 0;
        targetHeight = 0;
        tran.LocalScale = new(Effect.CircleScale);
    }

    protected override void Step()
    {
        if (Effect.Src == null) return;

        angle = (angle + Stride) % MathF.Tau;
        float climb = Effect.CircleOffsetSpeed * Clock.Delta;
        if (Math.Abs(targetHeight - height) < CloseEnough)
            targetHeight = Dice.Between(-Effect.CircleOffset, Effect.CircleOffset);
        else
            height += Math.Clamp(targetHeight - height, -climb, climb);

        var center = Effect.Src.Transform.Position;
        center.Y = Effect.SceneObject.Parent.Alive?.Transform.Position.Y ?? center.Y;
        tran.Position = center + new Vector3(MathF.Cos(angle) * Effect.CircleRadius, height, MathF.Sin(angle) * Effect.CircleRadius);
        tran.LocalScale = new(Effect.CircleScale);
    }
}
