using System.Reflection;
using System.Reflection.Metadata;

namespace Platform;

/// <summary>The components and data assets that files can refer to, and the tags for which they are registered.</summary>
sealed class Classes
{
    readonly ILookup<string, Written> written;
    readonly Dictionary<string, Type[]> byName = [];
    readonly ILookup<string, Type> byTag;

    /// <summary>
    /// Reads the names from the metadata, and only loads types with a tag. Loading all of them would delay the game's start.
    /// </summary>
    public Classes(IEnumerable<Assembly> assemblies)
    {
        Written[] all = [.. assemblies.Append(typeof(Component).Assembly).Distinct().SelectMany(ClassesIn)];
        written = all.ToLookup(type => type.Name);
        byTag = all.Where(type => type.HasTag).Select(type => type.Load()).Where(IsKnown)
            .ToLookup(type => type.GetCustomAttribute<TagAttribute>(inherit: false)!.Element);
    }

    /// <summary>Only the classes of the engine.</summary>
    public static Classes Plain => field ??= new([]);

    public bool Has(string name) => Matches(name).Length > 0;

    /// <summary>Returns null if there is no class with that name, or if it is ambiguous.</summary>
    public Type? FindUnique(string name) => Matches(name) is [var only] ? only : null;

    /// <summary>Finds a class by its name, which must include the namespace if several classes share it.</summary>
    public Type Find(string name, Type kind) => Matches(name) switch
    {
        [var only] when only.IsSubclassOf(kind) => only,
        [_] => throw new TemplateException($"<{name}> isn't a {kind.Name}"),
        [] => throw new TemplateException($"no class <{name}>", name, written.Select(group => group.Key).Where(Has)),
        var twins =>
            throw new TemplateException($"<{name}> is ambiguous: write {string.Join(" or ", twins.Select(twin => twin.FullName))}"),
    };

    public IEnumerable<Type> FindByTag(string word) => byTag[word];

    // A nested class is an implementation detail, so it doesn't make another class's name ambiguous.
    Type[] Matches(string name)
    {
        string ownName = name[(name.LastIndexOf('.') + 1)..];
        var all = LoadNamed(ownName).Where(type => name == ownName || type.FullName == name);
        return all.Any(type => !type.IsNested) ? [.. all.Where(type => !type.IsNested)] : [.. all];
    }

    Type[] LoadNamed(string name) =>
        byName.GetOrAdd(name, key => [.. written[key].Select(type => type.Load()).Where(IsKnown)]);

    static bool IsKnown(Type type) => type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(DataAsset));

    static unsafe List<Written> ClassesIn(Assembly assembly)
    {
        if (!assembly.TryGetRawMetadata(out byte* start, out int length))
            throw new NotSupportedException($"{assembly} has no metadata");

        var reader = new MetadataReader(start, length);
        List<Written> found = [];
        foreach (var handle in reader.TypeDefinitions)
        {
            var type = new Written(assembly, reader, reader.GetTypeDefinition(handle));
            if (!type.IsAbstract && !type.Name.StartsWith('<')) found.Add(type);
        }

        return found;
    }

    /// <summary>A type as described by the metadata of its assembly.</summary>
    sealed class Written(Assembly assembly, MetadataReader reader, TypeDefinition type)
    {
        public string Name { get; } = reader.GetString(type.Name);

        public bool IsAbstract => (type.Attributes & TypeAttributes.Abstract) != 0;

        public bool HasTag =>
            type.GetCustomAttributes().Any(handle => AttributeName(reader.GetCustomAttribute(handle)) == nameof(TagAttribute));

        public Type Load() => assembly.GetType(FullName(type), throwOnError: true)!;

        string FullName(TypeDefinition type)
        {
            string name = reader.GetString(type.Name);
            if (type.IsNested) return $"{FullName(reader.GetTypeDefinition(type.GetDeclaringType()))}+{name}";
            return type.Namespace.IsNil ? name : $"{reader.GetString(type.Namespace)}.{name}";
        }

        string AttributeName(CustomAttribute attribute)
        {
            // Metadata identifies an attribute by its constructor, which is in this assembly or another one.
            if (attribute.Constructor.Kind == HandleKind.MethodDefinition)
            {
                var own = reader.GetMethodDefinition((MethodDefinitionHandle)attribute.Constructor);
                return reader.GetString(reader.GetTypeDefinition(own.GetDeclaringType()).Name);
            }

            var other = reader.GetMemberReference((MemberReferenceHandle)attribute.Constructor).Parent;
            return other.Kind == HandleKind.TypeReference ? reader.GetString(reader.GetTypeReference((TypeReferenceHandle)other).Name) : "";
        }
    }
}
