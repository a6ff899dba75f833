namespace DeepUI;

/// <summary>Names the template of a popup, such as "Hero/UIHeroMain".</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PopupAttribute(string assetPath = "", bool autoReference = true, bool autoListen = true) : Attribute
{
    public string AssetPath => assetPath;

    /// <summary>Where it opens when a table names it.</summary>
    public UIWidgetType Level { get; set; }

    /// <summary>A panel that tells news: while dialogs are open it comes as one of them, or they would hide it.</summary>
    public bool IsNews { get; set; }

    /// <summary>Whether the popup is loaded within the frame that asks for it, since it comes into sight together with its list.</summary>
    public bool AtOnce { get; set; }

    /// <summary>Whether the <see cref="PopupFieldAttribute"/> fields are filled.</summary>
    public bool AutoReference => autoReference;

    /// <summary>Whether the <see cref="PopupEventAttribute"/> methods hear their events.</summary>
    public bool AutoListen => autoListen;
}

/// <summary>
/// Fills a field of a popup, window or widget with the node at a path, or with that node's component of the field's type.
/// A mandatory one that is missing keeps the window from opening; any other stays null.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public class PopupFieldAttribute(string path, bool mandatory = true) : Attribute
{
    public string Path => path;

    public bool Mandatory => mandatory;
}

/// <summary>A text field with a fixed caption.</summary>
public sealed class PopupTextAttribute(string path, string key, bool mandatory = true) : PopupFieldAttribute(path, mandatory)
{
    public string Key => key;
}

/// <summary>
/// Calls a method, with all that the event carries, the first things, or nothing, from the opening of its popup to the close.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class PopupEventAttribute(TEventType eventType) : Attribute
{
    public TEventType EventType => eventType;
}

/// <summary>Closes the popup, covered or not, at events that end what it is about.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ClosesAtAttribute(params TEventType[] events) : Attribute
{
    public IReadOnlyList<TEventType> Events => events;
}

/// <summary>A template lacks what its class declares. The message names both.</summary>
public sealed class TemplateMismatchException(string message) : Exception(message);
