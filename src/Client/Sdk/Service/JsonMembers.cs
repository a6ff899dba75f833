namespace Plorn;

/// <summary>Members of a JSON object in a response. Numbers and booleans can be strings, since the services aren't consistent.</summary>
public sealed class JsonMembers(Dictionary<string, object?> members)
{
    public IEnumerable<string> Names => members.Keys;

    /// <summary>Returns null if the value isn't an object or is too large.</summary>
    public static JsonMembers? Of(object? json)
    {
        try
        {
            object? value = json is string text ? MiniJSON.Deserialize(text) : json;
            return value is Dictionary<string, object?> members ? new(members) : null;
        }
        catch (OverflowException)
        {
            return null;
        }
    }

    public static string Write(params (string Name, object? Value)[] members) =>
        MiniJSON.Serialize(members.ToDictionary(member => member.Name, member => member.Value));

    public bool Has(string name) => members.GetValueOrDefault(name) != null;

    /// <summary>Returns an empty string if the member is missing.</summary>
    public string Text(string name) => MiniJSON.SafeGetString(members, name);

    /// <summary>Returns the value as parsed by the JSON reader.</summary>
    public object? Raw(string name) => members.GetValueOrDefault(name);

    /// <summary>Returns an empty object if the member is missing or isn't an object.</summary>
    public JsonMembers Object(string name) => new(members.GetValueOrDefault(name) as Dictionary<string, object?> ?? []);

    public List<object?>? List(string name) => members.GetValueOrDefault(name) as List<object?>;

    /// <exception cref="FormatException">The member exists but can't be converted.</exception>
    public T Get<T>(string name, T fallback) => Has(name) ? Required<T>(name) : fallback;

    /// <exception cref="FormatException">The member is missing or can't be converted.</exception>
    public T Required<T>(string name)
    {
        try
        {
            return (T)Convert.ChangeType(members.GetValueOrDefault(name) ?? throw new FormatException(), typeof(T));
        }
        catch (Exception fault) when (fault is FormatException or InvalidCastException or OverflowException)
        {
            throw new FormatException($"The member \"{name}\" is missing or isn't a {typeof(T).Name}.");
        }
    }
}
