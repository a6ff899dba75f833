using System.Text.Json;

namespace LocalServer;

/// <summary>A player's timed events, earliest first. They are saved by class name, so an event that may be waiting keeps its name.</summary>
sealed class Agenda
{
    readonly List<Entry> entries = [];

    public bool IsDue(long now) => entries is [var first, ..] && first.Time <= now;

    public void Add(PlayerEvent happening, long time)
    {
        Remove(happening);
        entries.Insert(entries.FindLastIndex(entry => entry.Time <= time) + 1, Entry.Of(happening, time));
    }

    public void Remove(PlayerEvent happening)
    {
        var wanted = Entry.Of(happening, 0);
        entries.RemoveAll(entry => entry.Kind == wanted.Kind && JsonElement.DeepEquals(entry.Values, wanted.Values));
    }

    public PlayerEvent TakeFirst()
    {
        var first = entries[0];
        entries.RemoveAt(0);

        var kind = typeof(Agenda).Assembly.GetType(first.Kind);
        if (kind?.IsSubclassOf(typeof(PlayerEvent)) != true) throw new InvalidDataException($"A saved event is of the unknown kind {first.Kind}.");
        return (PlayerEvent)first.Values.Deserialize(kind, SaveFile.Json)!;
    }

    sealed record Entry(long Time, string Kind, JsonElement Values)
    {
        public static Entry Of(PlayerEvent happening, long time) =>
            new(time, happening.GetType().FullName!, JsonSerializer.SerializeToElement(happening, happening.GetType(), SaveFile.Json));
    }
}
