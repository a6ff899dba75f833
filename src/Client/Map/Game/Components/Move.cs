/*
 * Places the object each frame by the share of the time that has passed, reading both ends anew so
 * that they may move.
 */
namespace Skeln;

/// <summary>Moves its object from one transform to another, once or in a loop.</summary>
public sealed class Move : Component
{
    public Transform? start, end;
    public float time = 2;
    public bool isLoop = true;

    float timeLapsed;

    public void SetInfo(Transform a, Transform b, float seconds)
    {
        start = a;
        end = b;
        time = seconds;
    }

    protected override void OnUpdate()
    {
        if (start.Alive is not { } from || end.Alive is not { } to) return;

        timeLapsed += Clock.Delta;
        if (timeLapsed > time)
        {
            if (!isLoop) return;
            // Keeps the overshoot: with a time of 2, 2.03 becomes 0.03, so loops don't drift.
            timeLapsed -= time;
        }

        Transform.Position = Vector3.Lerp(from.Position, to.Position, timeLapsed / time);
    }
}
