namespace Game.Effect;

/// <summary>
/// Base class for flights that move parts of the effect or, if it lists none, the whole effect. The parts return to their places
/// afterwards.
/// </summary>
public abstract class TSEffectPartsMove(TSEffect1 effect) : TSEffectBaseMove(effect)
{
    readonly Dictionary<Transform, Vector3> initialPositions = [];

    protected List<Transform> Parts { get; } = [];

    public override void Clear()
    {
        base.Clear();
        foreach (var (part, home) in initialPositions) part.Alive?.LocalPosition = home;
    }

    protected override void Begin()
    {
        Parts.Clear();
        Effect.MTList.RemoveAll(part => part.tran == null);
        foreach (var part in Effect.MTList)
        {
            Parts.Add(part.tran!);
            initialPositions.TryAdd(part.tran!, part.tran!.LocalPosition);
            part.tran.SceneObject.Active = true;
        }

        if (Parts.Count == 0) Parts.Add(tran);
    }

    /// <summary>Flies straight at the target for one frame.</summary>
    protected void Home(Transform part)
    {
        Fly(part, StepTowards(part.Position, targetPos));

        // Checked after the step: one frame later, a running target might be out of reach again.
        if (HasArrived(part.Position)) Arrive();
    }

    protected void ScatterStart() => tran.Position += Effect.BirthTargetPointRandomOffset.GetBirthOffsetPos(tran.Rotation);
}
