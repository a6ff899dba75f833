using System.Globalization;
using System.Reflection;

namespace Platform;

/// <summary>Keyframes that change an object and its descendants over time. All copies of a template share its clips.</summary>
public sealed class Clip : Resource
{
    internal Clip(string name, float length, bool loop, Track[] tracks, IEnumerable<ClipEvent> events)
    {
        Name = name;
        Length = length;
        Loop = loop;
        Tracks = tracks;
        Events = [.. events.OrderBy(call => call.Time)];
    }

    public float Length { get; }
    public bool Loop { get; }

    internal Track[] Tracks { get; }
    internal ClipEvent[] Events { get; private set; }

    /// <summary>
    /// Makes the clip call a method at the given time, on the components of the object that plays it. The method may have one parameter,
    /// such as a string or number, which is parsed from the text. Adding the same call again has no effect.
    /// </summary>
    public void AddEvent(float time, string method, string text = "")
    {
        var added = new ClipEvent(Math.Clamp(time, 0, Length), method, text);
        Events = [.. Events.Append(added).Distinct().OrderBy(call => call.Time)];
    }

    /// <summary>A clip with the same motion and events of its own, stretched if a length is given.</summary>
    internal Clip Copy(string? name = null, float? length = null, bool? loop = null)
    {
        float stretch = length is { } targetLength && Length > 0 ? targetLength / Length : 1;
        var tracks = Tracks.Select(track => track with { Times = [.. track.Times.Select(time => time * stretch)] });
        var events = Events.Select(call => call with { Time = call.Time * stretch });
        return new(name ?? Name, length ?? Length, loop ?? Loop, [.. tracks], events);
    }
}

readonly record struct ClipEvent(float Time, string Method, string Text)
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public void Raise(SceneObject player)
    {
        bool heard = false;
        foreach (var component in player.Components.ToArray())
        {
            if (FindMethod(component.GetType(), Method) is not { } method) continue;

            heard = true;
            string text = Text;
            Frame.Guard(() => method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, Arguments(method, text), null));
        }

        if (!heard)
            Log.Warning($"No component on {player.Path} has the method \"{Method}\" that its clip calls.");
    }

    static MethodInfo? FindMethod(Type type, string name) =>
        type.GetMethods(Any).FirstOrDefault(method => method.Name == name && method.GetParameters().Length <= 1) ??
        (type.BaseType is { } above ? FindMethod(above, name) : null);

    static object[] Arguments(MethodInfo method, string text) => method.GetParameters() is [{ ParameterType: var type }]
        ? [Parse(text == "" && type.IsValueType ? "0" : text, type)]
        : [];

    static object Parse(string text, Type type) =>
        type.IsEnum ? Enum.Parse(type, text) : Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
}
