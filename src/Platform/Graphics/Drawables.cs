using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// A renderer or a canvas. In the overlay pass, which comes last, the camera is null and world coordinates are screen pixels.
/// </summary>
interface IDrawable
{
    bool IsVisibleTo(Camera? camera);
    SortKey SortKeyFor(Camera? camera);
    void Draw(Camera? camera);
}

/// <summary>
/// Determines the drawing order: solid materials first, then lower layers, orders and queues before higher ones, distant objects before
/// near ones, and canvases before renderers.
/// </summary>
readonly record struct SortKey(int Layer, int Order, float Distance, bool IsRenderer = false, int Queue = Material.ClearQueue)
    : IComparable<SortKey>
{
    const int LastSolidQueue = 2500;

    /// <summary>Rounded, so that an effect in the plane of its window has the same distance.</summary>
    readonly float nearness = -MathF.Round(Distance * 1000);

    public int CompareTo(SortKey other)
    {
        bool isSolid = Queue <= LastSolidQueue;
        bool isOtherSolid = other.Queue <= LastSolidQueue;
        if (isSolid != isOtherSolid) return Queue - other.Queue;
        if (Layer != other.Layer) return Layer.CompareTo(other.Layer);
        if (Order != other.Order) return Order.CompareTo(other.Order);
        if (Queue != other.Queue) return Queue - other.Queue;
        return nearness != other.nearness ? nearness.CompareTo(other.nearness) : IsRenderer.CompareTo(other.IsRenderer);
    }
}

/// <summary>Everything that can currently be drawn.</summary>
static class Drawables
{
    static readonly Dictionary<IDrawable, long> arrivals = [];
    static readonly List<Entry> seen = [];
    static long lastArrival;

    public static void Add(IDrawable drawable) => arrivals.TryAdd(drawable, ++lastArrival);
    public static void Remove(IDrawable drawable) => arrivals.Remove(drawable);

    /// <summary>Draws everything the camera sees. If the sort keys are equal, the object added later is on top.</summary>
    public static void Draw(Camera? camera)
    {
        seen.Clear();
        foreach (var (drawable, arrival) in arrivals)
            if (drawable.IsVisibleTo(camera)) seen.Add(new(drawable.SortKeyFor(camera), arrival, drawable));

        CollectionsMarshal.AsSpan(seen).Sort();
        foreach (var entry in seen)
        {
            try
            {
                entry.Drawable.Draw(camera);
            }
            catch (Exception exception)
            {
                Log.Error(exception);
            }
        }

        Painter.End();
    }

    readonly record struct Entry(SortKey Key, long Arrival, IDrawable Drawable) : IComparable<Entry>
    {
        public int CompareTo(Entry other)
        {
            int order = Key.CompareTo(other.Key);
            return order != 0 ? order : Arrival.CompareTo(other.Arrival);
        }
    }
}
