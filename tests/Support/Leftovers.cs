using System.Reflection;

namespace Testing;

/// <summary>Finds objects that the static fields of an assembly still reference, and the path to each.</summary>
public static class Leftovers
{
    const BindingFlags Statics = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.DeclaredOnly;

    static readonly Dictionary<Type, bool> canHoldReferences = [];

    /// <summary>Returns a line for each object, such as "Shop.I → offers → [3]". Doesn't search inside the found objects.</summary>
    /// <param name="closed">Selects other objects that aren't searched.</param>
    public static List<string> Find(Assembly assembly, Predicate<object> wanted, Predicate<object>? closed = null)
    {
        List<string> found = [];
        Dictionary<object, (object? Holder, string Name)> ways = new(ReferenceEqualityComparer.Instance);
        Queue<object> ahead = [];

        foreach (var type in StaticState.HoldersOf(assembly))
        {
            foreach (var field in type.GetFields(Statics).Where(field => !field.IsLiteral))
                Meet(field.GetValue(null), null, $"{type}.{field.Name}");
        }

        while (ahead.TryDequeue(out object? next))
            foreach (var (name, value) in PartsOf(next)) Meet(value, next, name);
        return found;

        void Meet(object? value, object? holder, string name)
        {
            if (value == null || !ways.TryAdd(value, (holder, name))) return;

            if (wanted(value))
                found.Add(PathTo(value));
            else if (closed?.Invoke(value) != true)
                ahead.Enqueue(value);
        }

        string PathTo(object value)
        {
            var (holder, name) = ways[value];
            return holder == null ? name : $"{PathTo(holder)} → {name}";
        }
    }

    /// <summary>Returns false for numbers and for types that only contain numbers, such as the points of a mesh.</summary>
    static bool CanHoldReferences(Type type)
    {
        if (!type.IsValueType) return !type.IsPointer;
        if (type.IsPrimitive || type.IsEnum) return false;
        if (!canHoldReferences.TryGetValue(type, out bool may))
        {
            canHoldReferences[type] = false;
            canHoldReferences[type] = may = StaticState.FieldsOf(type).Any(field => CanHoldReferences(field.FieldType));
        }

        return may;
    }

    /// <summary>
    /// Of the class library, only collections are searched, since its sockets and timers lead to everything in the process.
    /// </summary>
    static bool IsOpen(Type type) => type.IsValueType
        ? !type.IsPrimitive
        : type.Namespace is not { } name || !name.StartsWith("System") || name.StartsWith("System.Collections");

    static IEnumerable<(string Name, object? Value)> PartsOf(object value) => value switch
    {
        // A component only forgets its finished routines when it starts the next one.
        Routine { IsDone: true } => [],
        Delegate callback => callback.GetInvocationList().Select(each => ($"{each.Method.Name}()", each.Target)),
        Array list when CanHoldReferences(list.GetType().GetElementType()!) =>
            list.Cast<object?>().Select((element, index) => ($"[{index}]", element)),
        Array => [],
        _ when IsOpen(value.GetType()) => StaticState.FieldsOf(value.GetType()).Select(field => (field.Name, field.GetValue(value))),
        _ => [],
    };
}
