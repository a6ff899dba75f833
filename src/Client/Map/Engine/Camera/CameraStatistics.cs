namespace Skeln.Map;

/// <summary>The last places of the camera, and how fast it went between them.</summary>
public sealed class CameraStatistics(int historySize)
{
    readonly Item[] mPositionHistory = new Item[historySize];
    int mNextEmptySlot;

    /// <summary>In units a second, as a mean of the intervals between the noted places.</summary>
    public float horizontalAverageSpeed { get; private set; }

    /// <inheritdoc cref="horizontalAverageSpeed"/>
    public float verticalAverageSpeed { get; private set; }

    public Vector3 lastPosition => mNextEmptySlot == 0 ? default : At(mNextEmptySlot - 1).position;

    public void Add(Vector3 position)
    {
        mPositionHistory[mNextEmptySlot % historySize] = new(position, Clock.Time);
        mNextEmptySlot++;

        int intervals = Math.Min(mNextEmptySlot, historySize) - 1;
        float across = 0, up = 0;
        for (int i = mNextEmptySlot - intervals; i < mNextEmptySlot; i++)
        {
            var (from, to) = (At(i - 1), At(i));
            var way = to.position - from.position;
            float seconds = to.time - from.time;
            across += way.XZ.Length() / seconds;
            up += MathF.Abs(way.Y) / seconds;
        }

        horizontalAverageSpeed = intervals > 0 ? across / intervals : 0;
        verticalAverageSpeed = intervals > 0 ? up / intervals : 0;
    }

    Item At(int slot) => mPositionHistory[slot % historySize];

    readonly record struct Item(Vector3 position, float time);
}
