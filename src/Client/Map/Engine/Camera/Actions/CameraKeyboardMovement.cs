namespace Skeln.Map;

/// <summary>Moves across the map in large steps with the keys A, D, W, S and X. For map developers.</summary>
public sealed class CameraKeyboardMovement(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    const float Step = 100;

    Vector3 target;

    public override void Update(Vector3 currentCameraPos)
    {
        Vector2 direction = default;
        foreach (char letter in Input.Typed)
        {
            switch (char.ToUpperInvariant(letter))
            {
                case 'A': direction.X = -1; break;
                case 'D': direction.X = 1; break;
                case 'W': direction.Y = 1; break;
                case 'S': direction.Y = -1; break;
                case 'X': direction = new(-1, -1); break;
            }
        }

        enabled = direction != default;
        target = currentCameraPos + direction.Unit.OnGround * Step;
    }

    public override Vector3 GetTargetPosition() => target;
}
