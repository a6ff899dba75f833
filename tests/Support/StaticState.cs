using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using THelper;

namespace Testing;

/// <summary>
/// The current values of all static fields of an assembly, and of the objects that they reference.
/// <see cref="Restore"/> puts the values back into the same objects, so readonly fields stay valid.
/// </summary>
sealed class StaticState
{
    const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly Assembly assembly;
    readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    readonly List<Action> undo = [];

    public StaticState(Assembly assembly)
    {
        this.assembly = assembly;
        var holders = HoldersOf(assembly);

        // An initializer can set fields of another class, so all of them run before anything is recorded.
        foreach (var type in holders) RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var field in holders.SelectMany(type => type.GetFields(Declared | BindingFlags.Static)))
            if (!field.IsLiteral) Note(null, field);
    }

    public void Restore() => undo.ForEach(step => step());

    /// <summary>Returns all classes whose static fields belong to the assembly, including its singletons.</summary>
    internal static Type[] HoldersOf(Assembly assembly)
    {
        var own = assembly.GetTypes().Where(type => !type.ContainsGenericParameters && !type.FullName!.Contains('<')).ToArray();
        var singletons = own.Where(type => type is { IsClass: true, IsAbstract: false } && type.GetConstructor([]) != null)
            .Select(type => typeof(Ins<>).MakeGenericType(type));
        return [.. own.SelectMany(Lineage).Where(type => type.Assembly == assembly).Concat(singletons).Distinct()];
    }

    internal static IEnumerable<FieldInfo> FieldsOf(Type type) =>
        Lineage(type).SelectMany(step => step.GetFields(Declared | BindingFlags.Instance));

    static IEnumerable<Type> Lineage(Type? type) => type == null ? [] : [type, .. Lineage(type.BaseType)];

    void Note(object? owner, FieldInfo field)
    {
        object? value = field.GetValue(owner);
        if (!field.IsInitOnly) undo.Add(() => field.SetValue(owner, value));
        Follow(value);
    }

    void Follow(object? value)
    {
        if (value == null || value.GetType().IsPrimitive || !seen.Add(value)) return;

        if (value is Array array)
        {
            var copy = (Array)array.Clone();
            undo.Add(() => Array.Copy(copy, array, copy.Length));
            if (array.GetType().GetElementType()!.IsPrimitive) return;

            foreach (object? element in array) Follow(element);
        }
        else if (value is ValueType)
        {
            foreach (var field in FieldsOf(value.GetType())) Follow(field.GetValue(value));
        }
        else if (HoldsPlainState(value))
        {
            foreach (var field in FieldsOf(value.GetType())) Note(value, field);
        }
    }

    /// <summary>Returns false for locks, threads, handles and the like, which must not be changed.</summary>
    bool HoldsPlainState(object value) => value is not Delegate
        && (value.GetType().Assembly == assembly || value is StringBuilder
            || value.GetType().Namespace?.StartsWith("System.Collections") == true);
}
