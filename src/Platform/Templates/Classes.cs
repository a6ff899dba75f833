using System.Reflection;

namespace Platform;

/// <summary>The components and data assets that files can name, and the words that they claim.</summary>
sealed class Classes
{
    readonly ILookup<string, Type> byName, byTag;

    public Classes(IEnumerable<Assembly> assemblies)
    {
        var types = assemblies.Append(typeof(Component).Assembly).Distinct().SelectMany(assembly => assembly.GetTypes())
            .Where(type => !type.IsAbstract && (type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(DataAsset))))
            .ToArray();
        byName = types.ToLookup(type => type.Name);
        byTag = types.ToLookup(type => type.GetCustomAttribute<TagAttribute>(inherit: false)?.Element ?? "");
    }

    /// <summary>The engine layer's own.</summary>
    public static Classes Plain => field ??= new([]);

    public bool Has(string name) => Matches(name).Length > 0;

    /// <summary>Null unless exactly one has the name.</summary>
    public Type? FindOnly(string name) => Matches(name) is [var only] ? only : null;

    /// <summary>By its name, with the namespace where two share it.</summary>
    public Type Find(string name, Type kind) => Matches(name) switch
    {
        [var only] when only.IsSubclassOf(kind) => only,
        [_] => throw new TemplateException($"<{name}> is no {kind.Name}"),
        [] => throw new TemplateException($"no class <{name}>", name, byName.Select(group => group.Key)),
        var twins => throw new TemplateException($"<{name}> can be {string.Join(" or ", twins.Select(twin => twin.FullName))}; write which"),
    };

    public IEnumerable<Type> Claiming(string word) => byTag[word];

    // A nested class is somebody's detail, and doesn't make the name of another ambiguous.
    Type[] Matches(string name)
    {
        var all = byName[name[(name.LastIndexOf('.') + 1)..]].Where(type => !name.Contains('.') || type.FullName == name);
        return all.Any(type => !type.IsNested) ? [.. all.Where(type => !type.IsNested)] : [.. all];
    }
}
