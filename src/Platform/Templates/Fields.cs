using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Platform;

/// <summary>
/// Fills the public fields and properties of an object from an element's attributes and children. Paths are relative to the node, if any.
/// </summary>
sealed partial class Fields(Mistakes mistakes, SceneObject? node)
{
    const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public;

    static readonly Dictionary<Type, Func<string, object>> Readers = new()
    {
        [typeof(string)] = text => text,
        [typeof(bool)] = text => Values.Flag(text),
        [typeof(int)] = text => Values.Whole(text),
        [typeof(float)] = text => Values.Number(text),
        [typeof(Vector2)] = text => Values.Pair(text),
        [typeof(Vector3)] = text => Values.Triple(text),
        [typeof(Vector4)] = text => Values.Sides(text),
        [typeof(Extent)] = text => Values.Extent(text),
        [typeof(Quaternion)] = text => Quaternion.FromEuler(Values.Triple(text)),
        [typeof(Matrix4x4)] = text => Matrix(Values.Numbers(text, 16)),
        [typeof(Rect)] = text => Rectangle(Values.Numbers(text, 4)),
        [typeof(Bounds)] = text => Box(Values.Numbers(text, 6)),
        [typeof(Color)] = text => Theme.Color(text),
        [typeof(Curve)] = Values.Curve,
        [typeof(Font)] = Font.Named,
        [typeof(Shader)] = text => Shader.Find(text) ?? throw new TemplateException($"no shader \"{text}\""),
        [typeof(Clip)] = text => text.Contains('/') ? ShortNames.Load(text, typeof(Clip)) : Theme.Clip(text),
    };

    readonly NodePaths paths = new(node);

    /// <param name="ownWords">Attributes and elements that have already been read elsewhere.</param>
    public void Fill(object target, Element element, params string[] ownWords)
    {
        var members = Members(target.GetType());
        foreach (var setting in element.Settings.Where(setting => IsField(setting.Name)))
        {
            mistakes.Try(setting.Origin, () =>
            {
                var member = FindMember(setting.Name);
                member.Set(target, Read(member.Type, setting));
            });
        }

        foreach (var records in element.Children.Where(child => IsField(child.Tag)).GroupBy(child => child.Tag))
            mistakes.Try(records.First().Origin, () => FillRecords(target, FindMember(records.Key), [.. records]));

        bool IsField(string name) => !ownWords.Contains(name);

        Member FindMember(string name) =>
            members.GetValueOrDefault(name) ??
            throw new TemplateException($"<{element.Tag}> has no public field \"{name}\"", name, members.Keys);
    }

    object? Read(Type type, Setting setting)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (Readers.TryGetValue(type, out var read)) return read(setting.Value);
        if (type.IsEnum) return Values.Member(type, setting.Value);
        if (type.IsPrimitive) return ParsePrimitive(type, setting.Value);
        if (ItemType(type) is { } item) return CreateCollection(type, item, Items(item, setting));
        if (setting.Value == "") return null;
        if (type.IsAssignableTo(typeof(Resource))) return ShortNames.Load(setting.Value, type);
        if (IsInTree(type)) return paths.Find(type, setting);
        throw new TemplateException($"\"{setting.Name}\" is a {type.Name}, so write it as an element, not as an attribute");
    }

    void FillRecords(object target, Member member, Element[] records)
    {
        if (ItemType(member.Type) is { } item)
        {
            var before = (member.Get(target) as IEnumerable)?.Cast<object?>() ?? [];
            var added = records.Select(record => Record(item, null, record));
            member.Set(target, CreateCollection(member.Type, item, [.. before, .. added]));
        }
        else
        {
            if (records.Length > 1)
                throw new TemplateException($"\"{records[0].Tag}\" isn't a list, so it can only be written once");
            member.Set(target, Record(member.Type, member.Get(target), records[0]));
        }
    }

    object? Record(Type type, object? record, Element element)
    {
        if (IsValue(type)) return Read(type, new Attributes(element, mistakes).Need("value"));
        if (record == null && !CanCreate(type))
            throw new TemplateException($"{type.Name} has no public constructor without parameters");

        record ??= Activator.CreateInstance(type)!;
        Fill(record, element);
        return record;
    }

    static bool CanCreate(Type type) =>
        type.IsValueType || (!type.IsAbstract && type.GetConstructor(Type.EmptyTypes) != null);

    IEnumerable<object?> Items(Type item, Setting setting)
    {
        var entries = item.IsPrimitive ? setting.Split(',', ' ')
            : item == typeof(string) ? setting.Split(',')
            : setting.Split(',', '|');
        if (item.IsAssignableTo(typeof(Resource))) entries = entries.SelectMany(ExpandRange);
        return entries.SelectMany(ItemsOf);

        IEnumerable<object?> ItemsOf(Setting entry)
        {
            bool isPattern = IsInTree(item) && entry.Value.EndsWith('*');
            return isPattern ? paths.FindAll(item, entry) : [Read(item, entry)];
        }
    }

    /// <summary>Expands "move_[1-4]" to four names.</summary>
    static IEnumerable<Setting> ExpandRange(Setting entry)
    {
        if (Range().Match(entry.Value) is not { Success: true } range) return [entry];

        int first = int.Parse(range.Groups[1].Value);
        int last = int.Parse(range.Groups[2].Value);
        int step = first <= last ? 1 : -1;
        return Enumerable.Sequence(first, last, step).Select(number => entry.With(entry.Value.Replace(range.Value, $"{number}")));
    }

    /// <summary>Whether an element of this type has its value in the attribute "value".</summary>
    static bool IsValue(Type type)
    {
        if (Readers.ContainsKey(type) || type.IsPrimitive || type.IsEnum) return true;

        return IsInTree(type) || type.IsAssignableTo(typeof(Resource)) || ItemType(type) != null;
    }

    static bool IsInTree(Type type) =>
        NodePaths.IsNode(type) || type.IsAssignableTo(typeof(Component)) || (type.IsInterface && ItemType(type) == null);

    /// <summary>The element type of an array, a list or a list interface; null for any other type.</summary>
    static Type? ItemType(Type type)
    {
        if (type.IsArray) return type.GetElementType();
        if (type.GenericTypeArguments is not [{ IsByRefLike: false } item]) return null;
        return type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;
    }

    static object CreateCollection(Type type, Type item, IEnumerable<object?> items)
    {
        object?[] all = [.. items];
        var array = Array.CreateInstance(item, all.Length);
        Array.Copy(all, array, all.Length);
        return type.IsArray ? array : Activator.CreateInstance(typeof(List<>).MakeGenericType(item), array)!;
    }

    static object ParsePrimitive(Type type, string text)
    {
        try
        {
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception wrong) when (wrong is FormatException or OverflowException)
        {
            throw new TemplateException($"\"{text}\" isn't a valid {type.Name}");
        }
    }

    static Rect Rectangle(float[] n) => new(n[0], n[1], n[2], n[3]);

    static Bounds Box(float[] n) => new(new(n), new(n.AsSpan(3)));

    static Matrix4x4 Matrix(float[] n) => Matrix4x4.Create(new(n), new(n.AsSpan(4)), new(n.AsSpan(8)), new Vector4(n.AsSpan(12)));

    static Dictionary<string, Member> Members(Type type)
    {
        Dictionary<string, Member> members = [];
        foreach (var field in type.GetFields(Public).Where(field => !field.IsInitOnly))
            members.TryAdd(field.Name, new(field.FieldType, field.GetValue, field.SetValue));
        foreach (var property in type.GetProperties(Public).Where(own => own.GetSetMethod() != null && own.GetIndexParameters() is []))
            members.TryAdd(property.Name, new(property.PropertyType, property.GetValue, property.SetValue));
        return members;
    }

    [GeneratedRegex(@"\[(\d{1,4})-(\d{1,4})\]")]
    private static partial Regex Range();

    sealed record Member(Type Type, Func<object, object?> Get, Action<object, object?> Set);
}
