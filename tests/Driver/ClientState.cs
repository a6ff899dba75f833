/*
 * Flattens the session managers into one dictionary from path to text. Now starts a recursive walk
 * at each manager except the two map entity managers; Note records plain values and opens the rest
 * through PartsOf. The whole walk shares one set of visited objects, so an object reachable by two
 * ways is opened only under the first.
 */
using System.Globalization;
using System.Reflection;
using Logic;
using Render;

namespace Testing;

/// <summary>A snapshot of the client's data about the player: each number, text and flag of its managers, keyed by its path.</summary>
static class ClientState
{
    const int MaxDepth = 6, MaxListLength = 50;

    static readonly Assembly client = typeof(LPlayer).Assembly;

    public static Dictionary<string, string> Now()
    {
        Dictionary<string, string> known = [];
        HashSet<object> seen = new(ReferenceEqualityComparer.Instance);

        // These two only hold what the map's camera sees.
        foreach (var manager in GameState.Sessions.Managers.Where(manager => manager is not (LMapEntityManager or RMapEntityManager)))
            Note(manager, manager.GetType().Name, 0, known, seen);
        return known;
    }

    static void Note(object? value, string way, int depth, Dictionary<string, string> known, HashSet<object> seen)
    {
        if (value is IConvertible plain)
        {
            known[way] = plain is Enum ? $"{plain.ToInt64(CultureInfo.InvariantCulture)}" : plain.ToString(CultureInfo.InvariantCulture);
            return;
        }

        // Plain values have returned already, so one at depth 7 is still recorded, while an object
        // there is not opened. Value types skip the visited check because each boxing makes a new
        // reference.
        if (value is null or Delegate or EngineObject or Type || depth > MaxDepth || !value.GetType().IsValueType && !seen.Add(value))
            return;

        foreach (var (name, part) in PartsOf(value)) Note(part, $"{way}{name}", depth + 1, known, seen);
    }

    /// <summary>
    /// The order of cases matters: 51 entries yield only their count, and a dictionary must match
    /// before the general collection case to be labelled by key instead of position.
    /// </summary>
    static IEnumerable<(string Name, object? Part)> PartsOf(object value) => value switch
    {
        ICollection { Count: > MaxListLength } list => [(".Count", list.Count)],
        IDictionary table => table.Keys.Cast<object>().Select(key => ($"[{key}]", table[key])).Prepend((".Count", table.Count)),
        ICollection list => list.Cast<object?>().Select((part, place) => ($"[{place}]", part)).Prepend((".Count", list.Count)),
        _ when value.GetType().Assembly == client || value is ProtoBuf.IMessage =>
            StaticState.FieldsOf(value.GetType()).Select(field => ($".{field.Name}", field.GetValue(value))),
        _ => [],
    };
}
