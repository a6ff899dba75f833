using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>Marks a non-public member that Clone must also copy.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ClonedAttribute : Attribute;

/// <summary>The state of one call of Clone: maps originals to copies, and decides how values are copied.</summary>
sealed class CloneMap
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, Action<object, object, CloneMap>> copiers = [];

    readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);
    readonly List<(Component Original, Component Copy)> components = [];

    /// <summary>
    /// Returns the value to use in the copy. References within the cloned tree point to the copies; other engine objects are shared.
    /// Arrays, lists, dictionaries, structs and objects of the game's classes that have a public constructor without parameters are
    /// deep-copied. Everything else is shared.
    /// </summary>
    public T Of<T>(T value) => value is null or string or Resource ? value : (T)CopyOf(value);

    public void Pair(EngineObject original, EngineObject copy)
    {
        copies[original] = copy;
        if (original is Component component) components.Add((component, (Component)copy));
    }

    /// <summary>Fills all copies. The whole tree must exist by then, so that every reference can be resolved.</summary>
    public void FillComponents()
    {
        foreach (var (original, copy) in components)
        {
            try
            {
                copy.Enabled = original.Enabled;
                copy.CopyFrom(original, this);
            }
            catch (Exception exception)
            {
                Log.Error(new InvalidOperationException($"Could not clone {original}.", exception));
            }
        }
    }

    public void CopyMembers(object original, object copy) => copiers.GetOrAdd(original.GetType(), Compile)(original, copy, this);

    object CopyOf(object value)
    {
        if (copies.TryGetValue(value, out var twin)) return twin;
        if (value is EngineObject or Delegate) return value;
        if (value is Array array) return CopyArray(array);

        var type = value.GetType();
        bool isForeign = type.Assembly == typeof(object).Assembly && value is not (IList or IDictionary);
        bool isShared = !type.IsValueType && (isForeign || type.GetConstructor(Type.EmptyTypes) == null);
        if (isShared) return value;

        twin = type.IsValueType ? RuntimeHelpers.GetObjectValue(value) : Activator.CreateInstance(type)!;
        copies[value] = twin;
        Fill(twin, value);
        return twin;
    }

    void Fill(object twin, object original)
    {
        if (original is IList list)
        {
            foreach (object? item in list) ((IList)twin).Add(Of(item));
        }
        else if (original is IDictionary dictionary)
        {
            foreach (DictionaryEntry entry in dictionary) ((IDictionary)twin)[Of(entry.Key)] = Of(entry.Value);
        }
        else
        {
            CopyMembers(original, twin);
        }
    }

    Array CopyArray(Array array)
    {
        if (array.Length == 0) return array;

        var twin = (Array)array.Clone();
        copies[array] = twin;
        if (array.Rank > 1 || IsPlain(array.GetType().GetElementType()!)) return twin;

        for (int i = 0; i < array.Length; i++) twin.SetValue(Of(array.GetValue(i)), i);
        return twin;
    }

    /// <summary>Compiles a method that copies the members of a type, as using reflection for each copy would be slow.</summary>
    static Action<object, object, CloneMap> Compile(Type type)
    {
        var original = Expression.Parameter(typeof(object));
        var copy = Expression.Parameter(typeof(object));
        var map = Expression.Parameter(typeof(CloneMap));
        Expression from = Typed(original), to = Typed(copy);

        List<Expression> steps = [Expression.Empty()];
        foreach (var member in Members(type))
        {
            Expression value = Expression.MakeMemberAccess(from, member);
            if (value.Type.IsByRefLike || value.Type.IsAssignableTo(typeof(Delegate))) continue;

            if (!IsPlain(value.Type)) value = Expression.Call(map, nameof(Of), [value.Type], value);
            steps.Add(Expression.Assign(Expression.MakeMemberAccess(to, member), value));
        }

        return Expression.Lambda<Action<object, object, CloneMap>>(Expression.Block(steps), original, copy, map).Compile();

        Expression Typed(Expression boxed) => type.IsValueType ? Expression.Unbox(boxed, type) : Expression.Convert(boxed, type);
    }

    /// <summary>Fields before properties, whose setters may need them. Within each group, members of the base class come first.</summary>
    static IEnumerable<MemberInfo> Members(Type type)
    {
        Stack<Type> line = [];
        for (var step = type; step != null && step != typeof(Component); step = step.BaseType)
            line.Push(step);

        var fields = line.SelectMany(step => step.GetFields(Declared))
            .Where(field => !field.IsInitOnly && (field.IsPublic || IsMarked(field)));
        var properties = line.SelectMany(step => step.GetProperties(Declared)).Where(IsCopied).DistinctBy(property => property.Name);
        return [.. fields, .. properties];

        static bool IsMarked(MemberInfo member) => member.IsDefined(typeof(ClonedAttribute));

        static bool IsCopied(PropertyInfo property)
        {
            if (property is not { GetMethod: { } getter, SetMethod: { } setter }) return false;
            if (property.GetIndexParameters().Length > 0) return false;
            return (getter.IsPublic && setter.IsPublic) || IsMarked(property);
        }
    }

    /// <summary>Whether values of the type can't contain any reference to a copied object.</summary>
    static bool IsPlain(Type type) =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || type.IsAssignableTo(typeof(Resource))
        || type.IsValueType && type.GetFields(Declared).All(field => IsPlain(field.FieldType));
}
