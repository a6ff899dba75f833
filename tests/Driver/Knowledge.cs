/*
 * Walks the object graph below each session manager and returns its plain values as text, keyed by
 * path. Now creates the result and the set of visited objects, and Note fills both while it calls
 * itself for entries and fields. Nulls, delegates, engine objects and types leave no key, so a
 * field that becomes null drops out of the next result.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using THelper;

namespace Testing;

/// <summary>What the client's managers hold of the player: each number, text and switch under the way to it.</summary>
static class Knowledge
{
    const int Deepest = 6, LongestList = 50;

    static readonly Assembly client = typeof(Logic.LPlayer).Assembly;

    public static Dictionary<string, string> Now()
    {
        Dictionary<string, string> known = [];
        HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
        foreach (var manager in GameState.SessionManagers.All) Note(manager, manager.GetType().Name, 0, known, seen);
        return known;
    }

    static void Note(object? value, string way, int depth, Dictionary<string, string> known, HashSet<object> seen)
    {
        // Strings are convertible too, so they end here and are not taken apart.
        if (value is IConvertible plain)
        {
            known[way] = plain is Enum ? $"{plain.ToInt64(CultureInfo.InvariantCulture)}" : plain.ToString(CultureInfo.InvariantCulture);
            return;
        }

        // Adding fails on the second encounter with the same reference, which ends cycles such as
        // a child that points back to its parent.
        if (value is null or Delegate or EngineObject or Type || depth > Deepest || !value.GetType().IsValueType && !seen.Add(value)) return;

        if (value is IDictionary table)
        {
            known[$"{way}.Count"] = $"{table.Count}";
            // The count is noted even when the entries are not: a table of 51 yields a single key.
            if (table.Count <= LongestList)
                foreach (DictionaryEntry entry in table) Note(entry.Value, $"{way}[{entry.Key}]", depth + 1, known, seen);
        }
        else if (value is ICollection list)
        {
            known[$"{way}.Count"] = $"{list.Count}";
            if (list.Count <= LongestList)
                foreach (var (place, each) in list.Cast<object?>().Index()) Note(each, $"{way}[{place}]", depth + 1, known, seen);
        }
        else if (value.GetType().Assembly == client || value is ProtoBuf.IMessage)
        {
            foreach (var field in StaticState.FieldsOf(value.GetType())) Note(field.GetValue(value), $"{way}.{field.Name}", depth + 1, known, seen);
        }
    }
}
