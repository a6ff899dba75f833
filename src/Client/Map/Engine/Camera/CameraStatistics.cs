/*
 * Keeps positions with their times in a ring buffer, where each new one replaces the oldest once
 * all slots are taken. Every Add recomputes both speeds from the neighbouring entries that remain.
 */
namespace Skeln.Map;

/// <summary>The last positions of the camera, and its average speed between them.</summary>
public sealed class CameraStatistics(int historySize)
{
    readonly Item[] positionHistory = new Item[historySize];
    /// <summary>
    /// Counts all calls of Add, not the filled slots, so it keeps growing past historySize.
    /// </summary>
    int addedCount;

    /// <summary>In units per second, averaged over the intervals between the recorded positions.</summary>
    public float horizontalAverageSpeed { get; private set; }

    /// <inheritdoc cref="horizontalAverageSpeed"/>
    public float verticalAverageSpeed { get; private set; }

    public Vector3 lastPosition => addedCount == 0 ? default : At(addedCount - 1).position;

    public void Add(Vector3 position)
    {
        positionHistory[addedCount % historySize] = new(position, Clock.Time);
        addedCount++;

        // With 3 slots and 5 positions added, this gives 2 intervals: from number 2 to 3, and from
        // 3 to 4. The first position gives 0, which skips the loop.
        int intervals = Math.Min(addedCount, historySize) - 1;
        float across = 0, up = 0;
        for (int i = addedCount - intervals; i < addedCount; i++)
        {
            var from = At(i - 1);
            var to = At(i);
            var delta = to.position - from.position;
            float seconds = to.time - from.time;
            across += delta.XZ.Length() / seconds;
            up += MathF.Abs(delta.Y) / seconds;
        }

        // A mean of speeds, so short intervals weigh as much as long ones.
        horizontalAverageSpeed = intervals > 0 ? across / intervals : 0;
        verticalAverageSpeed = intervals > 0 ? up / intervals : 0;
    }

    Item At(int number) => positionHistory[number % historySize];

    readonly record struct Item(Vector3 position, float time);
}
