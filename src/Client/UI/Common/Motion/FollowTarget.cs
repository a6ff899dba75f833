namespace UI;

/// <summary>Keeps its object over a target, at a fixed depth in front of its parent.</summary>
public sealed class FollowTarget : Component
{
    const float Depth = -200;

    public Transform? target;

    public void InitTarget(Transform? _target)
    {
        target = _target;
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (target == null) return;

        Transform.Position = target.Position;
        Transform.LocalPosition = Transform.LocalPosition with { Z = Depth };
    }
}
