using System.Text.Json;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>A player's timed events, earliest first, saved by class name.</summary>
sealed class Agenda : IJsonOnDeserialized
{
    /// <summary>All event classes by their current and former names.</summary>
    static readonly Dictionary<string, Type> kinds = typeof(Agenda).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(PlayerEvent)))
        .SelectMany(type => FormerlyAttribute.NamesOf(type).Prepend(type.Name).Select(name => (name, type)))
        .ToDictionary(kind => kind.name, kind => kind.type);

    readonly List<Entry> entries = [];

    /// <summary>Events that this version of the game doesn't know. They are kept for a version that does.</summary>
    readonly List<Entry> unknown = [];

    /// <summary>When the next event is due, in milliseconds; <see cref="long.MaxValue"/> if there is none.</summary>
    public long Next => entries is [var first, ..] ? first.Time : long.MaxValue;

    public void Add(PlayerEvent happening, long time)
    {
        Remove(happening);
        int lastBefore = entries.FindLastIndex(entry => entry.Time <= time);
        entries.Insert(lastBefore + 1, Entry.Of(happening, time));
    }

    /// <returns>Whether the event was scheduled.</returns>
    public bool Remove(PlayerEvent happening)
    {
        var target = Entry.Of(happening, 0);
        return entries.RemoveAll(entry => entry.Kind == target.Kind && JsonElement.DeepEquals(entry.Values, target.Values)) > 0;
    }

    public PlayerEvent Dequeue()
    {
        var first = entries[0];
        entries.RemoveAt(0);
        return first.ToEvent()!;
    }

    /// <summary>Entries are compared in their serialized form, so those of earlier versions are serialized again.</summary>
    public void OnDeserialized()
    {
        Entry[] saved = [.. entries, .. unknown];
        entries.Clear();
        unknown.Clear();
        foreach (var entry in saved)
        {
            if (entry.ToEvent() is { } happening)
            {
                Add(happening, entry.Time);
                continue;
            }

            unknown.Add(entry);
            SaveFormat.ReportUnknown(entry.Kind);
        }
    }

    sealed record Entry(long Time, string Kind, JsonElement Values)
    {
        public static Entry Of(PlayerEvent happening, long time) =>
            new(time, happening.GetType().FullName!, JsonSerializer.SerializeToElement(happening, happening.GetType(), SaveFormat.Json));

        /// <summary>Returns the event, or null if this version of the game doesn't know its kind.</summary>
        public PlayerEvent? ToEvent()
        {
            string name = Kind.Split('.', '+')[^1];
            return kinds.TryGetValue(name, out var kind) ? (PlayerEvent)Values.Deserialize(kind, SaveFormat.Json)! : null;
        }
    }
}
