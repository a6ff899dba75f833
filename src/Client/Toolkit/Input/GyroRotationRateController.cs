namespace Skeln;

/// <summary>Callbacks that receive the device's rotation rate, which has to be set from outside.</summary>
public sealed class GyroRotationRateController : LoopActionController<Action<Vector3, float>, LoopNode<Action<Vector3, float>>>
{
    public Vector3 GyroRotationRate { get; set; }

    public float DeltaTime { get; set; }

    public int Count => m_Queue.Take(m_UpperBound).Count(node => node.IsUsing);

    protected override void InvokeAction(ref LoopNode<Action<Vector3, float>> node) => node.Action(GyroRotationRate, DeltaTime);
}
